import { WorkspaceHome } from "@/shell/WorkspaceRoute";

export default () => <WorkspaceHome workspace="company" />;
