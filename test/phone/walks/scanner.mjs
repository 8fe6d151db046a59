import { barcodeOf } from "../../../dev-platform/demo/barcode.ts";
import { walk } from "../walk.mjs";

const LABAN = barcodeOf(200_000_000_004);
const UNKNOWN = barcodeOf(590_000_000_000);

async function openScanner(phone) {
  await phone.tap("Log");
  await phone.tap("Log food");
  await phone.tap("Scan barcode");
}

walk("scanning two barcodes starts the camera once", async ({ phone, signIn }) => {
  phone.open();
  await signIn("mia@example.com");
  await openScanner(phone);
  await phone.showCode(UNKNOWN);
  await phone.tap("Scan again");
  await phone.showCode(LABAN);
  await phone.sees("Laban");
  if (phone.cameraStarts !== 1) throw new Error(`The camera has started ${phone.cameraStarts} times`);
});

walk("a camera permission denied for good leads to the settings", async ({ phone, signIn }) => {
  phone.refused.add("camera");
  phone.open();
  await signIn("mia@example.com");
  await openScanner(phone);
  await phone.tap("Open settings");
  if (!phone.hasOpenedSettings) throw new Error("The phone's settings are not open");
});
