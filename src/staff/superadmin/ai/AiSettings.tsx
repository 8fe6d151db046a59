import type { ReactNode } from "react";
import { failureText } from "@/data/device/failure-text";
import { unwrap } from "@/domain/replies";
import {
  type AiContextDraft,
  draftFromConfig,
  type NumberSetting,
  settingsFrom,
  unreadableSettings,
} from "@/domain/staff/ai-context";
import { usePageForm } from "@/hooks/record-form";
import {
  useRecognitionStatus,
  useSaAiContextConfig,
  useUpdateSaAiContextConfig,
} from "@/hooks/staff/food-recognition";
import { useI18n } from "@/i18n/provider";
import { LoadFailed } from "@/ui/LoadFailed";
import { useUnsaved } from "@/ui/leaving/leave-guard";
import { toast } from "@/ui/notices/toast";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminSkeleton } from "@/ui/staff/AdminSkeleton";
import { PageHeader } from "@/ui/staff/PageHeader";
import { SettingsCard } from "@/ui/staff/SettingsCard";
import { TextField } from "@/ui/TextField";

const TEXTS = ["activeProvider", "activeModel"] as const;
const PROMPTS = ["identifyPromptTemplate", "fallbackPromptTemplate"] as const;

/** In the order of the page. One more setting has no field, and stays as it is. */
const NUMBERS = [
  "monthlySpendCapUsd",
  "previewDailyAiLimit",
  "matchConfidenceThreshold",
  "rejectedSimilarityThreshold",
  "lowUsageWindowDays",
  "lowUsageMaxLogs",
  "inputTokenPricePerMillion",
  "outputTokenPricePerMillion",
  "rateLimitMaxRequests",
  "rateLimitWindowMinutes",
  "imageScanDailyLimit",
] as const satisfies readonly NumberSetting[];

const HINTS = {
  monthlySpendCapUsd: "sa.aiContext.monthlySpendCapUsdHint",
  previewDailyAiLimit: "sa.aiContext.previewDailyAiLimitHint",
} as const;
const hasHint = (name: string): name is keyof typeof HINTS => name in HINTS;

interface FieldsProps {
  fields: AiContextDraft;
  change: (typed: Partial<AiContextDraft>) => void;
  unreadable: ReadonlySet<string>;
}

function SettingFields({ fields, change, unreadable }: FieldsProps) {
  const { t } = useI18n();
  return (
    <SettingsCard title={t("sa.aiContext.globalConfig")}>
      {TEXTS.map((name) => (
        <TextField
          key={name}
          label={t(`sa.aiContext.${name}`)}
          value={fields[name]}
          onChangeText={(text) => change({ [name]: text })}
          autoCapitalize="none"
          autoComplete="off"
          isLeftToRight
        />
      ))}
      {NUMBERS.map((name) => (
        <TextField
          key={name}
          label={t(`sa.aiContext.${name}`)}
          value={fields[name]}
          onChangeText={(text) => change({ [name]: text })}
          numeric
          placeholder={hasHint(name) ? "0" : undefined}
          helperText={hasHint(name) ? t(HINTS[name]) : undefined}
          error={unreadable.has(name) && t("coach.settings.notANumber")}
        />
      ))}
      {PROMPTS.map((name) => (
        <TextField
          key={name}
          label={t(`sa.aiContext.${name}`)}
          value={fields[name]}
          onChangeText={(text) => change({ [name]: text })}
          multiline
          minRows={6}
          autoCapitalize="none"
          isLeftToRight
        />
      ))}
    </SettingsCard>
  );
}

/** The head of the page with its button, what stands between (`children`), and the settings that the button saves. */
export function AiSettings({ children }: { children: ReactNode }) {
  const { t } = useI18n();
  const query = useSaAiContextConfig();
  const { isUnknown, isFailed, isRetrying, retry } = useRecognitionStatus(query);
  const config = unwrap(query.data ?? null);
  const form = usePageForm("ai", config && draftFromConfig(config), draftFromConfig({}));
  const unreadable = unreadableSettings(form.changes);
  const tellSaved = () => void toast.success(t("adminx.saved"));
  const { mutate, isPending } = useUpdateSaAiContextConfig({
    onSuccess: tellSaved,
    onError: (error) => {
      form.failed();
      toast.error(failureText(error, t("adminx.saveFailed")));
    },
  });
  useUnsaved(form.isChanged, isPending);

  const save = () => {
    const { changes, isChanged } = form;
    if (!isChanged) return tellSaved();
    mutate(settingsFrom(changes), { onSuccess: () => form.saved(changes) });
  };
  const settings = () => {
    if (isFailed)
      return <LoadFailed text={t("sa.aiContext.configFailed")} onRetry={retry} retrying={isRetrying} />;
    if (isUnknown) return <AdminSkeleton height={320} />;
    return <SettingFields fields={form.fields} change={form.change} unreadable={unreadable} />;
  };
  return (
    <>
      <PageHeader
        subtitle={t("sa.aiContext.subtitle")}
        action={
          <AdminButton
            variant="primary"
            size="full"
            disabled={isUnknown || isPending || unreadable.size > 0}
            onPress={save}
          >
            {t(isPending ? "common.saving" : "save")}
          </AdminButton>
        }
      />
      {children}
      {settings()}
    </>
  );
}
