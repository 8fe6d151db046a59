import { NutritionTabScreen } from "@/shell/slots";

export default NutritionTabScreen;
