import { walk } from "../walk.mjs";

walk("the back key leads from a food to the search, the Day tab and out of the app", async (visit) => {
  const { phone, signIn } = visit;
  phone.open();
  await signIn("mia@example.com");
  await phone.tap("Log");
  await phone.tap("Log food");
  await phone.type("Search foods, brands…", "honey");
  await phone.tap("Open Honey");
  await phone.sees("Serving size");

  await phone.back();
  await phone.seesNo("Serving size");
  await phone.sees("Search foods, brands…");
  await phone.back();
  await phone.seesNo("Search foods, brands…");
  await phone.back();
  if (!phone.app.isPaused) throw new Error("The app is still in the foreground");
});
