import { useEffect, useState } from "react";
import Animated, { ZoomIn } from "react-native-reanimated";
import { cn } from "@/ui/cn";
import { haptics } from "@/ui/haptics";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";

/** Adds something; true when it was added. */
export type OnAdd = () => boolean | Promise<boolean>;

const ADDED_SHOWS_MS = 1500;
const ENTERING = ZoomIn.springify();

function useAdding(onAdd?: OnAdd) {
  const [state, setState] = useState<"idle" | "adding" | "added">("idle");
  useEffect(() => {
    if (state !== "added") return;
    const back = setTimeout(() => setState("idle"), ADDED_SHOWS_MS);
    return () => clearTimeout(back);
  }, [state]);

  const add = async () => {
    if (state !== "idle") return;
    setState("adding");
    const isAdded = await Promise.resolve()
      .then(onAdd)
      .catch(() => false);
    if (isAdded) haptics.light();
    setState(isAdded ? "added" : "idle");
  };
  return { state, add };
}

/** The plus at the end of a row. After a success it is a check mark for a moment. */
export function AddButton({ label, onAdd }: { label: string; onAdd?: OnAdd }) {
  const { state, add } = useAdding(onAdd);
  const isAdding = state === "adding";
  const isAdded = state === "added";
  return (
    <Pressable
      pressScale="button"
      hitSlop={{ top: 8, bottom: 8, left: 8, right: 8 }}
      accessibilityLabel={label}
      accessibilityState={{ busy: isAdding, disabled: isAdding }}
      disabled={isAdding}
      onPress={add}
      className={cn(
        "h-32 w-32 items-center justify-center rounded-full",
        isAdded ? "bg-brand" : "bg-brand-tint",
      )}
    >
      {isAdded ? (
        <Animated.View entering={ENTERING}>
          <Icon n="ph-check" s={18} className="text-on-brand" />
        </Animated.View>
      ) : (
        <Icon n="ph-plus" s={18} className={isAdding ? "text-ink-3" : "text-brand-text"} />
      )}
    </Pressable>
  );
}
