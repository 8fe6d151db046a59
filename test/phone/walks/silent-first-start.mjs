import { walk } from "../walk.mjs";

walk("the first page shows at once on a network that never responds", async ({ phone }) => {
  phone.network = "silent";
  phone.longestWait = 1000;
  phone.open();
  await phone.sees("Get started");
});
