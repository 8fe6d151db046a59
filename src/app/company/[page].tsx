import { WorkspaceScreen } from "@/staff/frame/WorkspaceRoute";

export default () => <WorkspaceScreen workspace="company" />;
