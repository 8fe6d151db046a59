import type { ReactNode } from "react";
import { AdminHeaderProvider } from "@/staff/frame/AdminHeaderProvider";
import { InApp } from "./InApp";
import { withCache } from "./with-cache";

/** A cache of server data for a test of a staff page, and all that such a page stands in. */
export function withWorkspace() {
  const { client, wrapper: Cache } = withCache();
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Cache>
      <InApp>
        <AdminHeaderProvider>{children}</AdminHeaderProvider>
      </InApp>
    </Cache>
  );
  return { client, wrapper };
}
