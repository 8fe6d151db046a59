import { View } from "react-native";
import {
  ACCEPT_ALL_CONSENT,
  CONSENT_CATEGORIES,
  type ConsentChoices,
  DEFAULT_CONSENT,
} from "@/domain/consent";
import { useConsent } from "@/hooks/consent";
import { useRecordForm } from "@/hooks/record-form";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { Text } from "@/ui/Text";
import { useRetainedValue } from "@/ui/use-retained-value";
import { ConsentCategoryRow } from "./ConsentCategoryRow";

interface CookiePreferencesSheetProps {
  open: boolean;
  onClose?: () => void;
  onSaved?: (choices: ConsentChoices) => void;
}

function Choices({ onClose, onSaved }: Omit<CookiePreferencesSheetProps, "open">) {
  const { t } = useI18n();
  const consent = useConsent();
  // Choices made here stay when the server's record arrives later.
  const { fields, change } = useRecordForm<ConsentChoices>(consent.choices, DEFAULT_CONSENT);
  const save = (choices: ConsentChoices) => {
    consent.set(choices, { source: "settings" });
    onSaved?.(choices);
    onClose?.();
  };

  return (
    <View className="gap-12 pb-8">
      <Text tone="secondary" className="text-14">
        {t("consent.preferences.intro")}
      </Text>
      <View>
        {CONSENT_CATEGORIES.map((category, index) => (
          <ConsentCategoryRow
            key={category.id}
            category={category}
            allowed={category.required || fields[category.id]}
            divider={index < CONSENT_CATEGORIES.length - 1}
            onToggle={() => change({ [category.id]: !fields[category.id] })}
          />
        ))}
      </View>
      <Button variant="contained" fullWidth onPress={() => save(fields)}>
        {t("consent.action.save")}
      </Button>
      {/* A habitual second tap on what has led here isn't a consent. */}
      <View className="flex-row gap-8">
        <Button
          isIrreversible
          variant="outlined"
          className="flex-1 px-12"
          onPress={() => save(DEFAULT_CONSENT)}
        >
          {t("consent.action.rejectAll")}
        </Button>
        <Button
          isIrreversible
          variant="outlined"
          className="flex-1 px-12"
          onPress={() => save(ACCEPT_ALL_CONSENT)}
        >
          {t("consent.action.acceptAll")}
        </Button>
      </View>
      <Text tone="secondary" className="text-12">
        {t("consent.preferences.footer")}
      </Text>
    </View>
  );
}

/** Allows or refuses each purpose that data may be used for. */
export function CookiePreferencesSheet({ open, ...rest }: CookiePreferencesSheetProps) {
  const { t } = useI18n();
  const { opening } = useRetainedValue(open);
  return (
    <Sheet open={open} onClose={rest.onClose}>
      <SheetHead title={t("consent.preferences.title")} onClose={rest.onClose} />
      <Choices key={opening} {...rest} />
    </Sheet>
  );
}
