import assert from "node:assert/strict";
import type { Recipe } from "@/domain/nutrition/records";
import { createVisitor } from "../dev-platform/visitor";
import { journey, type Visit } from "./app";
import { loseResponse } from "./lost-response";
import { button, field, tryAgain } from "./on-page";

const INGREDIENTS = "Ingredients (one per line: amount unit name)";
const STEPS = "Instructions (one step per line)";

async function recipesOf({ platform }: Visit, who: string): Promise<Recipe[]> {
  const visitor = createVisitor(platform);
  await visitor.signIn(who);
  return (await visitor.get("/recipes?limit=200")).body.data.recipes;
}

async function save(visit: Visit): Promise<void> {
  await button(visit.page, "Save").click();
  await button(visit.page, "Cancel").waitFor({ state: "detached" });
}

journey("editing one ingredient of a recipe keeps the amounts and foods of the others", async (visit) => {
  const { page, platform, openAs } = visit;
  const [before] = (await recipesOf(visit, "mia")).filter(
    ({ ingredients }) => (ingredients?.length ?? 0) > 2,
  );
  const { id, title, ingredients = [], instructions } = before ?? assert.fail("No recipe has ingredients");
  const [first, second, ...others] = ingredients as { name: string; quantity: number; unit: string }[];

  await openAs("alex", "/superadmin/recipes");
  await platform.control.fault({ path: `/recipes/${id}`, status: 500 });
  await page.getByPlaceholder("Search recipes…").fill(title ?? "");
  await button(page, new RegExp(`^${title}`)).click();
  await page.getByText("Couldn't load this recipe.").waitFor();
  await platform.control.clearFaults();
  await tryAgain(page);

  const lines = (await field(page, INGREDIENTS).inputValue()).split("\n");
  await field(page, "Title").fill("Better than before");
  await field(page, INGREDIENTS).fill([lines[0], "Something else", ...lines.slice(2)].join("\n"));
  await field(page, STEPS).press("End");
  await field(page, STEPS).fill(`${await field(page, STEPS).inputValue()}\nEnjoy.`);
  await field(page, "Calories").fill("1,500");
  await page.getByText("Enter a number, such as 45").waitFor();
  assert.ok(await button(page, "Save").isDisabled());
  await field(page, "Calories").fill("500");
  await save(visit);
  await page.getByText("No results for your search.").waitFor();

  const after = (await recipesOf(visit, "mia")).find((one) => one.id === id);
  assert.deepEqual(after, {
    ...before,
    title: "Better than before",
    calories: 500,
    ingredients: [
      first,
      { name: "Something else", quantity: second?.quantity, unit: second?.unit },
      ...others,
    ],
    instructions: [...(instructions ?? []), "Enjoy."],
  });
});

journey(
  "a pending recipe is approved from its row, and a new one is created once although the response was lost",
  async (visit) => {
    const { page, openAs } = visit;
    const titles = async () => (await recipesOf(visit, "mia")).map(({ title }) => title);
    assert.ok(!(await titles()).includes("Overnight porridge"));
    await openAs("alex", "/superadmin/recipes?pending=1");
    await page.getByText("2 pending review").waitFor();
    await page.getByPlaceholder("Search recipes…").fill("porridge");
    await page.getByText(/^Green shakshuka/).waitFor({ state: "detached" });
    await button(page, "Approve").click();
    await page.getByText("1 pending review").waitFor();
    assert.ok((await titles()).includes("Overnight porridge"));

    // What was searched for stays in the other list.
    await page.getByText("Show all", { exact: true }).click();
    await button(page, /^Overnight porridge/).waitFor();
    await button(page, "Add recipe").click();
    await field(page, "Title").fill("Barley porridge");
    await loseResponse(page, "/recipes");
    await save(visit);
    await button(page, /^Barley porridge/).waitFor();
    assert.equal((await titles()).filter((title) => title === "Barley porridge").length, 1);
  },
);
