import { WorkspaceHome } from "@/shell/WorkspaceRoute";

export default () => <WorkspaceHome workspace="superadmin" />;
