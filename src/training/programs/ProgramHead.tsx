import { View } from "react-native";
import { isPendingReview, isRejected } from "@/domain/training/program-sharing";
import type { Program } from "@/domain/training/records";
import { useCurrentUser } from "@/hooks/me";
import { bidiIsolated } from "@/i18n/bidi";
import { useI18n } from "@/i18n/provider";
import { Icon } from "@/ui/Icon";
import { PlainTextInput } from "@/ui/PlainTextInput";
import { Text } from "@/ui/Text";
import { CoverTile } from "./CoverTile";
import { ProgramShareBadge } from "./ProgramShareBadge";

interface ProgramTitleInputProps {
  value: string;
  onChange: (text: string) => void;
}

/** The program's title as an input in the sheet's header. */
export function ProgramTitleInput({ value, onChange }: ProgramTitleInputProps) {
  const { t } = useI18n();
  const label = t("app.library.newProgram.titleLabel");
  return (
    // The browser puts the focus on the first thing of a page that takes it: in the input, a long title would scroll to
    // its end.
    <View tabIndex={-1} className="shrink flex-row items-center gap-6 outline-none">
      <PlainTextInput
        // Only to wrap a long title: line breaks are replaced.
        multiline
        submitBehavior="blurAndSubmit"
        accessibilityLabel={label}
        placeholder={label}
        value={value}
        onChangeText={(text) => onChange(text.replace(/\n/g, " "))}
        returnKeyType="done"
        className="min-w-0 shrink text-center font-bold text-18"
      />
      <View className="shrink-0">
        <Icon n="ph-pencil-simple" s={14} className="text-m-muted" />
      </View>
    </View>
  );
}

interface ProgramFactsProps {
  program: Program;
  dayCount: number;
  canEdit: boolean;
  onChangeCover: () => void;
}

/** A program's facts above its days. Its owner also sees how it is shared. */
export function ProgramFacts({ program, dayCount, canEdit, onChangeCover }: ProgramFactsProps) {
  const { t } = useI18n();
  const viewerId = useCurrentUser()?.id;
  const count = t("app.library.program.routineCount", { count: dayCount });
  const author = program.createdBy?.name;
  const by = author ? t("app.library.program.byAuthor", { name: bidiIsolated(author) }) : "";
  return (
    <View className="gap-8">
      {canEdit ? (
        <View className="flex-row items-center gap-12">
          <CoverTile cover={program.coverImage} onPress={onChangeCover} />
          <Text variant="body-sm" tone="secondary">
            {count}
          </Text>
          <ProgramShareBadge program={program} viewerId={viewerId} className="self-center" />
        </View>
      ) : (
        <Text variant="body-sm" tone="secondary">
          {[count, by].filter(Boolean).join(" · ")}
        </Text>
      )}
      {canEdit && isRejected(program) ? (
        <Text variant="caption" tone="secondary">
          {t("app.library.share.rejectedHint")}
        </Text>
      ) : null}
      {canEdit && isPendingReview(program) ? (
        <Text variant="caption" tone="secondary">
          {t("app.library.share.pendingHint")}
        </Text>
      ) : null}
      {program.description ? <Text variant="body-sm">{program.description}</Text> : null}
    </View>
  );
}
