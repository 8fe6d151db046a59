import { existsSync } from "node:fs";
import { COACH_NAV } from "@/staff/coach/nav";
import { COMPANY_NAV } from "@/staff/company/nav";
import { SUPERADMIN_NAV } from "@/staff/superadmin/nav";
import { KINDS } from "./notification-kinds";
import { notificationTargetFor, staffNotificationTargetFor } from "./notification-targets";

test("a tap on any kind of notification opens a page that exists", () => {
  const screens = [...COACH_NAV, ...COMPANY_NAV, ...SUPERADMIN_NAV].map(({ id }) => id);
  const isWrong = (type: string) => {
    const [path] = notificationTargetFor({ type }).url.split("?");
    const { screen } = staffNotificationTargetFor({ type });
    return !existsSync(`src/app/(athlete)${path}.tsx`) || !screens.includes(screen);
  };
  expect(Object.keys(KINDS).filter(isWrong)).toEqual([]);
});
