import { View } from "react-native";
import { supplementCategoryMeta } from "@/domain/nutrition/supplements";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";

interface CategoryTileProps {
  category: unknown;
  tone?: "brand" | "neutral";
  round?: boolean;
}

/** The icon of a supplement's category. */
export function CategoryTile({ category, tone = "brand", round = false }: CategoryTileProps) {
  const isBrand = tone === "brand";
  return (
    <View
      className={cn(
        "h-40 w-40 items-center justify-center",
        round ? "rounded-full" : "rounded-12",
        isBrand ? "bg-m-primary/10" : "bg-m-action",
      )}
    >
      <Icon
        n={supplementCategoryMeta(category).icon}
        s={20}
        className={isBrand ? "text-brand-text" : "text-m-text"}
      />
    </View>
  );
}
