/** The thirteen digits under a product's bars: twelve and the check digit, without which no scanner reads it. */
export function barcodeOf(number: number): string {
  const digits = String(number).padStart(12, "0");
  const sum = [...digits].reduce((total, digit, at) => total + Number(digit) * (at % 2 ? 3 : 1), 0);
  return digits + ((10 - (sum % 10)) % 10);
}
