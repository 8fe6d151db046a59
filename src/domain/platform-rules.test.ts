import { isRoleAllowedInNativeApp } from "./platform-rules";

test.each([
  ["client", true],
  ["coach", true],
  ["company", true],
  ["superadmin", true],
  ["Coach", false],
  ["support", false],
  [undefined, false],
])("a workspace for %p: %p", (role, allowed) => expect(isRoleAllowedInNativeApp(role)).toBe(allowed));
