import type { DrinkId, DrinkOption } from "@/domain/day/drinks";
import type { Macros } from "@/domain/nutrition/records";
import type { CountId } from "./count-configs";

/** What a shake adds to the day's food. */
export interface ShakeMeal extends Macros {
  name: string;
}

export interface LogCountDialogProps {
  countId: CountId;
  onClose: () => void;
  /** The amount is in millilitres, or in cups. */
  onSave: (
    countId: CountId,
    amount: number,
    drinkId: DrinkId | null,
    option: DrinkOption | null,
    shake: ShakeMeal | null,
  ) => void;
  saving: boolean;
  /** Whether a shake's macros are added to the day's food, which the coach has to allow. */
  logsFood?: boolean;
  /** The day's water without this drink; null while unknown. */
  todayLiters?: number | null;
  initialDrinkId?: DrinkId | null;
  initialDrinkOption?: DrinkOption | null;
  initialAmount?: number | null;
  /** It changes a drink that was logged before. */
  isEditing?: boolean;
}
