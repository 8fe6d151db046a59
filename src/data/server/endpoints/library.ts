import type {
  Food,
  FoodPack,
  FoodPage,
  OfferedFoods,
  Product,
  Recipe,
  RecipeList,
  SupplementList,
} from "@/domain/nutrition/records";
import type { Listed } from "@/domain/records";
import type { Reply } from "@/domain/replies";
import type { Exercise, ExerciseHistoryRow, FavoriteExercise } from "@/domain/training/records";
import { body, del, fields, get, patch, post, put, query } from "./row";

/** The shared exercises, foods, recipes, meals and supplements. */
export const library = {
  exercises: get("/exercises", query).answers<Listed<Exercise>>(),
  createExercise: post("/exercises", body).answers<Reply<Exercise>>(),
  exercise: get("/exercises/:exerciseId").answers<Reply<Exercise>>(),
  exerciseHistory: get("/exercises/:exerciseId/history").answers<Reply<ExerciseHistoryRow[]>>(),
  exercisesByIds: get("/exercises", (ids: string[]) => ({ id: ids, limit: ids.length })).answers<
    Listed<Exercise>
  >(),
  updateExercise: put("/exercises/:exerciseId", body),
  deleteExercise: del("/exercises/:exerciseId"),
  searchExercises: get("/exercises/search", query).answers<Listed<Exercise>>(),
  recentExercises: get("/exercises/recent", query).answers<Reply<Exercise[]>>(),
  favoriteExercises: get("/exercises/favorites").answers<Reply<FavoriteExercise[]>>(),
  addFavoriteExercise: post("/exercises/favorites", (exerciseId: string) => ({ exerciseId })),
  removeFavoriteExercise: del("/exercises/favorites?exerciseId=:exerciseId"),
  foods: get("/foods", query).answers<FoodPage>(),
  foodDiscover: get("/foods/discover").answers<Reply<{ sections?: OfferedFoods[] | null }>>(),
  foodStarterPack: get("/foods/starter-pack").answers<Reply<FoodPack>>(),
  foodByBarcode:
    get("/foods/barcode/:barcode").answers<Reply<{ food?: Food | null; source?: string | null }>>(),
  searchOpenFoodFacts: get("/foods/openfoodfacts?q=:query").answers<Reply<{ results?: Product[] | null }>>(),
  createFood: post("/foods", body).answers<Reply<Food>>(),
  food: get("/foods/:foodId").answers<Reply<Food>>(),
  updateFood: put("/foods/:foodId", body),
  approveFood: patch("/foods/:foodId", body),
  deleteFood: del("/foods/:foodId"),
  flagFoodForReview: patch("/foods/:foodId/review", fields<{ flagReason: string }>()),
  reportFood: post("/foods/:foodId/review", fields<{ reason: string }>()),
  foodInteraction: post(
    "/foods/:foodId/interactions",
    fields<{ interactionType: "selected" | "favorited" }>(),
  ),
  recipes: get("/recipes", query).answers<Reply<RecipeList>>(),
  createRecipe: post("/recipes", body),
  recipe: get("/recipes/:recipeId").answers<Reply<Recipe>>(),
  updateRecipe: put("/recipes/:recipeId", body),
  cloneRecipe: patch("/recipes/:recipeId", body),
  approveRecipe: patch("/recipes/:recipeId", body),
  deleteRecipe: del("/recipes/:recipeId"),
  meals: get("/meals", query),
  createMeal: post("/meals", body),
  supplements: get("/supplements", query).answers<Reply<SupplementList>>(),
  createSupplement: post("/supplements", body),
  supplement: get("/supplements/:supplementId"),
  updateSupplement: put("/supplements/:supplementId", body),
  deleteSupplement: del("/supplements/:supplementId"),
};
