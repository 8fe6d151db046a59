import { sessionMatchesAdminRole } from "@/data/device/role-destinations";
import { lazyPart } from "@/frame/lazy";
import { type AdminNavItem, groupNavItems } from "./nav-items";

test("rows of one group stand together, where its first row does", () => {
  const row = (id: string, group?: AdminNavItem["group"]): AdminNavItem => ({
    id,
    label: "adminx.clients",
    icon: "ph-gear",
    screen: lazyPart(async () => () => null),
    group,
  });
  const rows = [row("a", "nav.platform"), row("b", "admin.nav.library"), row("c", "nav.platform"), row("d")];
  expect(groupNavItems(rows).map(({ label, items }) => [label, items.map(({ id }) => id).join()])).toEqual([
    ["nav.platform", "a,c"],
    ["admin.nav.library", "b"],
    [null, "d"],
  ]);
});

test.each([
  ["a coach", { role: "coach" }, "coach"],
  ["an owner", { role: "coach", isCompanyOwner: true }, "coach,company"],
  ["the superadmin", { role: "superadmin" }, "superadmin"],
  ["a client", { role: "client", isCompanyOwner: true }, ""],
  ["nobody", null, ""],
] as const)("%s works in their own workspaces", (_who, user, expected) => {
  const all = ["coach", "company", "superadmin"] as const;
  expect(all.filter((workspace) => sessionMatchesAdminRole(user, workspace)).join()).toBe(expected);
});
