import { walk } from "../walk.mjs";

walk("each native module that the bundle requests is installed", async ({ phone }) => {
  phone.open();
  await phone.sees("Get started");
  phone.app.readNativeParts();
});
