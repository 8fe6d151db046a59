import { randomUUID } from "node:crypto";
import { z } from "zod";
import { BILLING_COUNTRIES, currencyFromCountry } from "@/domain/billing-countries";
import { bodyOf, found, type Platform, type Request, refuse, wrapped } from "../app";
import { ownCompany } from "../companies";
import type { Row, Store } from "../store";

type PayoutAccount = Row & {
  countryCode: string | null;
  connectAccountId: string | null;
  connectReady: boolean;
};
/** By the company's id. */
export const payoutAccountsOf = (store: Store) => store.table<PayoutAccount>("payoutAccounts");

const stepSchema = z.discriminatedUnion("action", [
  z.object({
    action: z.literal("set_country"),
    countryCode: z.string().refine((code) => BILLING_COUNTRIES.some((country) => country.code === code)),
  }),
  z.object({ action: z.enum(["onboard", "express_login", "sync"]) }),
]);

const page = (text: string, button = "") =>
  `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>Payouts</title>
<style>body { font: 16px/1.5 system-ui; max-width: 40rem; margin: 2rem auto; padding: 0 1rem }</style>
<h1>Payouts</h1>
<p>${text}</p>
${button}
</html>`;
const FINISH = `<form method="post"><button>Finish the setup</button></form>`;

/** A company's payout account. The pages stand in for those of the payment provider. */
export function registerCompanyPayouts({ api, store }: Platform): void {
  const payouts = payoutAccountsOf(store);

  const accountFor = (c: Request): PayoutAccount => {
    const { id } = ownCompany(store, c);
    return payouts.get(id) ?? { id, countryCode: null, connectAccountId: null, connectReady: false };
  };
  const shown = ({ countryCode, connectAccountId, connectReady }: PayoutAccount) => ({
    countryCode,
    connectAccountId,
    connectReady,
    currency: currencyFromCountry(countryCode),
    payoutsEnabled: connectReady,
    stripeConfigured: true,
  });

  api.get("/payments/connect", (c) => c.json(wrapped(shown(accountFor(c)))));

  api.post("/payments/connect", async (c) => {
    const account = accountFor(c);
    const step = await bodyOf(c, stepSchema);
    if (step.action === "set_country")
      return c.json(wrapped(shown(payouts.put({ ...account, countryCode: step.countryCode }))));
    if (step.action === "sync") return c.json(wrapped(shown(account)));
    if (!account.countryCode) refuse(409, "The company has no country yet", "NO_COUNTRY");
    const { connectAccountId } = payouts.put({
      ...account,
      connectAccountId: account.connectAccountId ?? randomUUID(),
    });
    return c.json(
      wrapped({ url: `${new URL(c.req.url).origin}/api/payments/connect/pages/${connectAccountId}` }),
    );
  });

  // The browser that opens these pages may have no session, so the id in their address authorises it.
  const accountOfPage = (c: Request): PayoutAccount =>
    found(
      payouts.find(({ connectAccountId }) => connectAccountId === c.req.param("id")),
      "Page",
    );
  const DONE = page("Everything is set up. You can close this page.");

  api.get("/payments/connect/pages/:id", (c) =>
    c.html(accountOfPage(c).connectReady ? DONE : page("One step is left.", FINISH)),
  );
  api.post("/payments/connect/pages/:id", (c) => {
    payouts.update(accountOfPage(c).id, { connectReady: true });
    return c.html(DONE);
  });
}
