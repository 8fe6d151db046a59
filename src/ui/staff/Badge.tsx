import { cn } from "../cn";
import { Chip, type ChipColor } from "../forms/Chip";

const VARIANTS = { accent: "primary", accent2: "error", neutral: "default" } as const;
const STATUSES = { good: "success", warn: "warning", bad: "error", neutral: "default" } as const;

export interface BadgeLabelProps {
  children: string;
  className?: string;
}

function BadgeLabel({ color, className, children }: BadgeLabelProps & { color: ChipColor }) {
  return (
    <Chip
      label={children}
      color={color}
      labelClassName="font-semibold text-12"
      className={cn("self-start", className)}
    />
  );
}

/** A label that stands out from the text around it. */
export function Badge({
  variant = "neutral",
  ...label
}: BadgeLabelProps & { variant?: keyof typeof VARIANTS }) {
  return <BadgeLabel color={VARIANTS[variant]} {...label} />;
}

/** The same for a status. */
export function StatusBadge({
  status = "neutral",
  ...label
}: BadgeLabelProps & { status?: keyof typeof STATUSES }) {
  return <BadgeLabel color={STATUSES[status]} {...label} />;
}
