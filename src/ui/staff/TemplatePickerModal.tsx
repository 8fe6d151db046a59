import type { ReactNode } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { ALIGN_TO_START } from "@/platform/text/layout-direction";
import { cn } from "../cn";
import { Icon } from "../Icon";
import { LoadFailed } from "../LoadFailed";
import { Pressable } from "../Pressable";
import { useSpokenFigures } from "../spoken-figures";
import { Text } from "../Text";
import { AdminButton } from "./AdminButton";
import { AdminModal } from "./AdminModal";

interface NamedTemplate {
  id: string;
  name: string;
}

export interface TemplatePickerModalProps<Template extends NamedTemplate> {
  open: boolean;
  onClose: () => void;
  title: string;
  hint: string;
  /** Further information for the choice. */
  note?: ReactNode;
  error?: string;
  loading?: boolean;
  /** The message if the templates couldn't be loaded; `onRetry` loads them again. */
  loadError?: string | null;
  onRetry?: () => void;
  emptyText: string;
  templates: readonly Template[];
  /** Figures in it are grouped the English way. */
  subtitleFor: (template: Template) => string;
  onPick: (template: Template) => void;
  /** The picked template is being applied. */
  pending?: boolean;
}

/** A list of templates, to pick one. It stays open until its owner closes it. */
export function TemplatePickerModal<Template extends NamedTemplate>({
  open,
  onClose,
  title,
  hint,
  note,
  error,
  loading = false,
  loadError,
  onRetry,
  emptyText,
  templates,
  subtitleFor,
  onPick,
  pending = false,
}: TemplatePickerModalProps<Template>) {
  const { t } = useI18n();
  const say = useSpokenFigures();
  const rows = templates.map((template) => (
    <Pressable
      key={template.id}
      accessibilityState={{ disabled: pending }}
      disabled={pending}
      onPress={() => onPick(template)}
      className={cn(
        "flex-row items-center gap-12 rounded-12 border border-m-divider px-14 py-12",
        pending && "opacity-60",
      )}
    >
      <View className="min-w-0 flex-1">
        <Text numberOfLines={1} className="font-semibold text-15" style={{ textAlign: ALIGN_TO_START }}>
          {template.name}
        </Text>
        <Text tone="secondary" accessibilityLabel={say(subtitleFor(template))} className="text-13">
          {subtitleFor(template)}
        </Text>
      </View>
      <Icon n="ph-arrow-right" mirrorInRtl s={18} className="text-m-muted" />
    </Pressable>
  ));
  const list = () => {
    if (loadError) return <LoadFailed text={loadError} onRetry={() => onRetry?.()} />;
    if (loading || rows.length === 0)
      return (
        <Text tone="secondary" className="text-14">
          {loading ? t("loading") : emptyText}
        </Text>
      );
    return <View className="gap-6">{rows}</View>;
  };
  return (
    <AdminModal
      open={open}
      onClose={onClose}
      // A second pick meanwhile would assign the template twice.
      locked={pending}
      title={title}
      footer={
        <AdminButton size="full" disabled={pending} onPress={onClose}>
          {t("cancel")}
        </AdminButton>
      }
    >
      <Text tone="secondary" className="text-14">
        {hint}
      </Text>
      {note}
      {error ? (
        <Text tone="error" className="text-14">
          {error}
        </Text>
      ) : null}
      {list()}
    </AdminModal>
  );
}
