import type { Line, Place } from "../line";

/** Seals and opens an export on the page of the workbench; each run serves both lines. */
async function sealAndOpen({ open }: Place): Promise<{ took: number; pause: number }> {
  const page = await open("app", "/workbench/backup");
  await page.getByRole("button", { name: "Seal and open" }).click();
  const result = page.getByText(/bytes took/);
  await result.waitFor({ timeout: 120_000 });
  const [took = 0, pause = 0] = ((await result.textContent())?.match(/(?<=took |of )[\d.]+/g) ?? []).map(
    Number,
  );
  await page.context().close();
  return { took, pause };
}

export const backupLines: Line[] = [
  {
    name: "to seal and open an export of 20 MB",
    unit: "ms",
    limit: 3000,
    measure: async (place) => ({ app: (await sealAndOpen(place)).took }),
  },
  {
    name: "the longest pause while an export of 20 MB is sealed and opened",
    unit: "ms",
    limit: 200,
    measure: async (place) => ({ app: (await sealAndOpen(place)).pause }),
  },
];
