import { View } from "react-native";
import { type ExerciseViewMode, VIEW_MODE_GRID, VIEW_MODE_LIST } from "@/domain/training/exercise-list";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";

interface ViewModeToggleProps {
  viewMode: ExerciseViewMode;
  listLabel: string;
  gridLabel: string;
  onChange: (viewMode: ExerciseViewMode) => void;
}

export function ViewModeToggle({ viewMode, listLabel, gridLabel, onChange }: ViewModeToggleProps) {
  const tabs = [
    { mode: VIEW_MODE_LIST, icon: "ph-list", label: listLabel },
    { mode: VIEW_MODE_GRID, icon: "ph-squares-four", label: gridLabel },
  ] as const;
  return (
    <View accessibilityRole="tablist" className="flex-row rounded-full bg-m-action p-3">
      {tabs.map(({ mode, icon, label }) => {
        const selected = mode === viewMode;
        return (
          <Pressable
            key={mode}
            pressScale="none"
            accessibilityRole="tab"
            aria-selected={selected}
            accessibilityLabel={label}
            hitSlop={{ top: 8, bottom: 8 }}
            onPress={() => onChange(mode)}
            className={cn("h-30 w-40 items-center justify-center rounded-full", selected && "bg-m-paper")}
          >
            <Icon n={icon} s={18} className={selected ? "text-m-text" : "text-m-muted"} />
          </Pressable>
        );
      })}
    </View>
  );
}
