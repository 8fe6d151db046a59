import { WorkspaceScreen } from "@/shell/WorkspaceRoute";

export default () => <WorkspaceScreen workspace="superadmin" />;
