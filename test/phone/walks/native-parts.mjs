import { walk } from "../walk.mjs";

walk("each part of the native side that a script asks for is installed", async ({ phone }) => {
  phone.open();
  await phone.sees("Get started");
  phone.app.readNativeParts();
});
