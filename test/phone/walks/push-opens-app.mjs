import { walk } from "../walk.mjs";

walk("a tapped push notification opens its page in a closed app", async ({ phone, signIn }) => {
  phone.open();
  await signIn("jonas@example.com");
  phone.kill();

  phone.tapNotification({ url: "/train" });
  await phone.sees("Start workout");
});

walk("unread notifications stay in the shade when the app opens", async ({ phone, platform, signIn }) => {
  // The app is open long before it knows the number of unread notifications.
  await platform.control.fault({ path: "/notifications", delay: 3000 });
  phone.open();
  await signIn("jonas@example.com");
  phone.kill();

  phone.shade = 3;
  phone.open();
  await phone.sees("Hey, Jonas");
  await phone.sees(/unread/i);
  if (phone.shade !== 3) throw new Error("The app has emptied the shade");
});
