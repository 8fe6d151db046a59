import { Redirect, useLocalSearchParams } from "expo-router";
import { ADMIN_HOME, type StaffWorkspace } from "@/data/device/role-destinations";
import { LazyScreen, lazyPart } from "@/frame/lazy";

// Most people never open a workspace.
const entry = lazyPart(async () => (await import("./AdminRoleEntry")).AdminRoleEntry);

type Href = Parameters<typeof Redirect>[0]["href"];

/** The path of a workspace itself leads to its first screen. */
export const WorkspaceHome = ({ workspace }: { workspace: StaffWorkspace }) => (
  <Redirect href={ADMIN_HOME[workspace] as Href} />
);

/** A screen of a workspace, named by the path. */
export function WorkspaceScreen({ workspace }: { workspace: StaffWorkspace }) {
  // The param isn't called "screen", as the navigator reserves that name.
  const { page } = useLocalSearchParams();
  const props = { role: workspace, screen: typeof page === "string" ? page : undefined };
  return <LazyScreen part={entry} props={props} />;
}
