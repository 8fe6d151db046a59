import { useState } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { FormSheet } from "@/ui/sheet/FormSheet";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";

interface PassphraseDialogProps {
  open: boolean;
  title: string;
  /** What the passphrase is for, and what depends on it. */
  prompt: string;
  onCancel: () => void;
  /** Called with the passphrase exactly as it was typed. */
  onSubmit: (passphrase: string) => void;
}

/** Asks for a passphrase. Every opening begins with an empty field. */
export function PassphraseDialog({ open, title, prompt, onCancel, onSubmit }: PassphraseDialogProps) {
  const { t } = useI18n();
  const [passphrase, setPassphrase] = useState("");
  const [wasOpen, setWasOpen] = useState(open);
  if (open !== wasOpen) {
    setWasOpen(open);
    setPassphrase("");
  }
  const submit = () => {
    if (passphrase) onSubmit(passphrase);
  };
  return (
    <FormSheet
      open={open}
      onClose={onCancel}
      title={title}
      primaryLabel={t("mobile.confirm")}
      onPrimary={submit}
      primaryDisabled={passphrase === ""}
      secondaryLabel={t("common.cancel")}
    >
      <View className="gap-16">
        <Text tone="secondary" className="text-15">
          {prompt}
        </Text>
        <TextField
          label={t("app.more.dataStorage.passphrase")}
          value={passphrase}
          onChangeText={setPassphrase}
          onSubmitEditing={submit}
          secureTextEntry
          revealable
          autoFocus
          autoCapitalize="none"
          autoCorrect={false}
          autoComplete="off"
        />
      </View>
    </FormSheet>
  );
}
