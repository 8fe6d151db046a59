import { WorkspaceHome } from "@/staff/frame/WorkspaceRoute";

export default () => <WorkspaceHome workspace="superadmin" />;
