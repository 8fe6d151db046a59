import { walk } from "../walk.mjs";

walk("logs a glass of water and a weight", async ({ phone, signIn }) => {
  phone.open();
  await signIn("jonas@example.com");
  await phone.sees("Hydration: 0.95 L");
  await phone.tap("Log");
  await phone.tap("Water");
  await phone.tap("Add Water");
  await phone.sees("Hydration: 1.2 L");

  await phone.sees("Weight: 82.4 kg");
  await phone.tap("Log");
  await phone.tap("Weight");
  await phone.turnUp("Weight (kg)");
  await phone.tap("Save");
  await phone.sees("Weight: 82.5 kg");
});
