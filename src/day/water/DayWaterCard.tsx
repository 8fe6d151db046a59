import { useState } from "react";
import type { DayKey } from "@/platform/today";
import { HydrationDetailSheet } from "./HydrationDetailSheet";
import { useQuickWaterLog } from "./use-quick-water-log";
import { WaterGlassCard } from "./WaterGlassCard";

interface DayWaterCardProps {
  isoDate: DayKey;
  liters: number | null;
  /** The day's notes, which hold its drinks. */
  drinkNotes?: string | null;
  onLogDrinks?: () => void;
  isEmbedded?: boolean;
}

/** A day's water, which opens the list of its drinks. */
export function DayWaterCard({
  isoDate,
  liters,
  drinkNotes = null,
  onLogDrinks,
  isEmbedded,
}: DayWaterCardProps) {
  const { addWater } = useQuickWaterLog({ isoDate });
  const [isOpen, setIsOpen] = useState(false);
  const close = () => setIsOpen(false);
  const logAnother = () => {
    close();
    onLogDrinks?.();
  };
  return (
    <>
      <WaterGlassCard
        liters={liters}
        isEmbedded={isEmbedded}
        onAddGlass={addWater}
        onOpenDrinks={onLogDrinks}
        onOpenDetails={() => setIsOpen(true)}
      />
      <HydrationDetailSheet
        open={isOpen}
        onClose={close}
        isoDate={isoDate}
        notes={drinkNotes}
        totalLiters={liters}
        onAdd={onLogDrinks && logAnother}
      />
    </>
  );
}
