import { type ProgramShareState, programShareState } from "@/domain/training/program-sharing";
import type { Program } from "@/domain/training/records";
import { useI18n } from "@/i18n/provider";
import { Chip, type ChipColor } from "@/ui/forms/Chip";
import type { IconName } from "@/ui/icon-names";

const LOOKS: Record<Exclude<ProgramShareState, "private">, { icon: IconName; color: ChipColor }> = {
  pending: { icon: "ph-hourglass", color: "warning" },
  published: { icon: "ph-globe-hemisphere-west", color: "success" },
  rejected: { icon: "ph-warning-circle", color: "error" },
};

interface ProgramShareBadgeProps {
  program: Program | null | undefined;
  viewerId: string | null | undefined;
  className?: string;
}

/** The sharing state of a program. Renders nothing for a private one. */
export function ProgramShareBadge({ program, viewerId, className }: ProgramShareBadgeProps) {
  const { t } = useI18n();
  const state = programShareState(program, viewerId);
  if (state === "private") return null;
  return (
    <Chip size="small" {...LOOKS[state]} label={t(`app.library.share.${state}`)} className={className} />
  );
}
