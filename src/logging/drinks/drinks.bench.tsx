import { useState } from "react";
import { Button } from "@/ui/Button";
import { Case, useCalls } from "@/ui/workbench/Case";
import { HydrationCupsRow } from "./HydrationCupsRow";
import { HydrationDrop } from "./HydrationDrop";
import { LogCountDialog } from "./LogCountDialog";

const LEVELS = { todayLiters: 0.75, addedLiters: 0.5, goalLiters: 2.5 };

/** Water in pictures, and the dialog that asks for a drink. */
export default function DrinksBench() {
  const calls = useCalls();
  const [added, setAdded] = useState(0.25);
  const dialog = { onClose: calls("onClose"), onSave: calls("onSave"), saving: false };
  return (
    <>
      <Case name="drop" className="gap-12">
        <HydrationDrop
          {...LEVELS}
          addedLiters={added}
          amountLabel="+250 ml"
          percentLabel={`${Math.round(((0.75 + added) / 2.5) * 100)}%`}
          goalLabel="2.5 L"
          goalCaption="Daily goal"
          accessibilityLabel="Water of the day"
        />
        <Button variant="tonal" onPress={() => setAdded((added + 0.25) % 2.25)}>
          more
        </Button>
      </Case>
      <Case name="almost empty">
        <HydrationDrop
          todayLiters={0}
          addedLiters={0.25}
          goalLiters={2.5}
          size={120}
          amountLabel="+250 ml"
          percentLabel="10%"
          accessibilityLabel="Water of the day"
        />
      </Case>
      <Case name="cups">
        <HydrationCupsRow {...LEVELS} cupLiters={0.25} />
      </Case>
      <Case name="drink">
        <LogCountDialog {...dialog} countId="water" todayLiters={0.75} />
      </Case>
      <Case name="shake">
        <LogCountDialog {...dialog} countId="water" initialDrinkId="proteinShake" todayLiters={1.5} />
      </Case>
      <Case name="edit">
        <LogCountDialog
          {...dialog}
          countId="water"
          isEditing
          initialDrinkId="coffee"
          initialDrinkOption="milk"
          initialAmount={200}
          todayLiters={0.3}
        />
      </Case>
      <Case name="coffee">
        <LogCountDialog {...dialog} countId="coffee" />
      </Case>
      <Case name="saving">
        <LogCountDialog {...dialog} countId="water" saving />
      </Case>
    </>
  );
}
