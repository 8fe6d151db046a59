import { NutritionTabScreen } from "@/shell/screens";

export default NutritionTabScreen;
