import { putClockForward } from "../../test-day.js";
import { walk } from "../walk.mjs";

const DAY = 24 * 3_600_000;

walk("who uses the app each day stays signed in, also without a connection", async ({ phone, signIn }) => {
  /** Also for the platform, which runs in this process. */
  const nextDay = (days = 1) => {
    putClockForward(days * DAY);
    phone.app?.run(`(${putClockForward})(${days * DAY})`);
  };
  phone.open();
  await signIn("jonas@example.com");
  for (let day = 1; day <= 7; day++) {
    phone.background();
    nextDay();
    phone.foreground();
    await phone.sees(dateToday());
  }

  phone.kill();
  nextDay();
  phone.network = "none";
  phone.open();
  await phone.sees("Hey, Jonas");

  phone.kill();
  nextDay(22);
  phone.network = "there";
  phone.open();
  await phone.sees(dateToday());
});

const dateToday = () =>
  new RegExp(
    new Date()
      .toLocaleDateString("en-GB", { weekday: "long", day: "numeric", month: "long" })
      .replace(",", ""),
  );
