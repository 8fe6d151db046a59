import { IconButton } from "@/ui/IconButton";

interface StepButtonProps {
  n: "ph-minus" | "ph-plus";
  label: string;
  disabled?: boolean;
  onPress: () => void;
}

/** Changes an amount by one step. */
export const StepButton = ({ n, label, ...rest }: StepButtonProps) => (
  <IconButton
    {...rest}
    countsEachTap
    n={n}
    s={20}
    size={44}
    accessibilityLabel={label}
    className="bg-m-action"
    iconClassName="text-m-text"
  />
);
