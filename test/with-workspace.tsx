import type { ReactNode } from "react";
import { AdminHeaderProvider } from "@/staff/frame/AdminHeaderProvider";
import { InApp } from "./InApp";
import { withCache } from "./with-cache";

/** A query cache for a test of a staff page, and a wrapper with all the providers of such a page. */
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
