import { View } from "react-native";
import { useActiveLocale } from "@/i18n/provider";
import { cn } from "../cn";
import { BrandMark } from "./BrandMark";
import { BrandName } from "./BrandName";
import { type BrandTone, productName } from "./brand-tones";

interface BrandLockupProps {
  markSize?: number;
  tone?: BrandTone;
  layout?: "row" | "stacked";
  /** Without it the name is only read out. */
  showsName?: boolean;
  className?: string;
}

/** Mark and name together. */
export function BrandLockup({
  markSize = 56,
  tone = "brand",
  layout = "row",
  showsName = true,
  className,
}: BrandLockupProps) {
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={productName(useActiveLocale())}
      className={cn(layout === "stacked" ? "items-center gap-16" : "flex-row items-center gap-12", className)}
    >
      <BrandMark size={markSize} tone={tone} />
      {showsName ? <BrandName tone={tone} /> : null}
    </View>
  );
}
