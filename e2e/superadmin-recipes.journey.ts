import assert from "node:assert/strict";
import type { Recipe } from "@/domain/records";
import { createVisitor } from "../dev-platform/visitor";
import { journey, type Visit } from "./app";
import { loseAnswer } from "./lost-answer";

const button = ({ page }: Visit, name: string | RegExp) => page.getByRole("button", { name, exact: true });
const field = ({ page }: Visit, name: string) => page.getByLabel(name, { exact: true });
const INGREDIENTS = "Ingredients (one per line: amount unit name)";
const STEPS = "Instructions (one step per line)";

async function recipesOf({ platform }: Visit, who: string): Promise<Recipe[]> {
  const visitor = createVisitor(platform);
  await visitor.signIn(who);
  return (await visitor.get("/recipes?limit=200")).body.data.recipes;
}

async function save(visit: Visit): Promise<void> {
  await button(visit, "Save").click();
  await button(visit, "Cancel").waitFor({ state: "detached" });
}

journey("a recipe is corrected, and its other ingredients keep their amounts and foods", async (visit) => {
  const { page, platform, openAs } = visit;
  const [before] = (await recipesOf(visit, "mia")).filter(
    ({ ingredients }) => (ingredients?.length ?? 0) > 2,
  );
  const { id, title, ingredients = [], instructions } = before ?? assert.fail("No recipe has ingredients");
  const [first, second, ...others] = ingredients as { name: string; quantity: number; unit: string }[];

  await openAs("alex", "/superadmin/recipes");
  await platform.control.fault({ path: `/recipes/${id}`, status: 500 });
  await page.getByPlaceholder("Search recipes…").fill(title ?? "");
  await button(visit, new RegExp(`^${title}`)).click();
  await page.getByText("Couldn't load this recipe.").waitFor();
  await platform.control.clearFaults();
  await button(visit, "Try again").click();

  const lines = (await field(visit, INGREDIENTS).inputValue()).split("\n");
  await field(visit, "Title").fill("Better than before");
  await field(visit, INGREDIENTS).fill([lines[0], "Something else", ...lines.slice(2)].join("\n"));
  await field(visit, STEPS).press("End");
  await field(visit, STEPS).fill(`${await field(visit, STEPS).inputValue()}\nEnjoy.`);
  await field(visit, "Calories").fill("1,500");
  await page.getByText("Enter a number, such as 45").waitFor();
  assert.ok(await button(visit, "Save").isDisabled());
  await field(visit, "Calories").fill("500");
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
  "a waiting recipe is approved from its row; a new one is made once and found by all",
  async (visit) => {
    const { page, openAs } = visit;
    const titles = async () => (await recipesOf(visit, "mia")).map(({ title }) => title);
    assert.ok(!(await titles()).includes("Overnight porridge"));
    await openAs("alex", "/superadmin/recipes?pending=1");
    await page.getByText("2 pending review").waitFor();
    await page.getByPlaceholder("Search recipes…").fill("porridge");
    await page.getByText(/^Green shakshuka/).waitFor({ state: "detached" });
    await button(visit, "Approve").click();
    await page.getByText("1 pending review").waitFor();
    assert.ok((await titles()).includes("Overnight porridge"));

    // What was searched for stays in the other list.
    await page.getByText("Show all", { exact: true }).click();
    await button(visit, /^Overnight porridge/).waitFor();
    await button(visit, "Add recipe").click();
    await field(visit, "Title").fill("Barley porridge");
    await loseAnswer(page, "/recipes");
    await save(visit);
    await button(visit, /^Barley porridge/).waitFor();
    assert.equal((await titles()).filter((title) => title === "Barley porridge").length, 1);
  },
);
