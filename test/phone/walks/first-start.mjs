import { walk } from "../walk.mjs";

walk(
  "a new client can answer the questions offline, and register once there is a network",
  async ({ phone }) => {
    phone.network = "none";
    phone.open();
    await phone.tap("Get started");
    for (const answer of ["Female", "", "", "", /^Stay fit/, "Beginner", /^Cloud/]) {
      if (answer) await phone.tap(answer);
      await phone.tap("Continue");
    }
    await phone.type("Full name", "Nina New");
    await phone.type("Email", "nina@example.com");
    await phone.type("Password", "a long password");
    await phone.tap("accept-privacy");
    await phone.tap("Create account");
    await phone.sees(/^Could not reach the server/);

    phone.setNetwork("there");
    await phone.tap("Create account");
    await phone.sees("Keep your momentum.");
  },
);
