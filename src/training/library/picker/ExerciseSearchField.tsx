import { useI18n } from "@/i18n/provider";
import { CircularProgress } from "@/ui/CircularProgress";
import { Icon } from "@/ui/Icon";
import { IconButton } from "@/ui/IconButton";
import { TextField } from "@/ui/TextField";

interface ExerciseSearchFieldProps {
  text: string;
  isBusy: boolean;
  onChange: (text: string) => void;
}

export function ExerciseSearchField({ text, isBusy, onChange }: ExerciseSearchFieldProps) {
  const { t } = useI18n();
  const label = t("app.library.addExercise.search");
  return (
    <TextField
      size="small"
      autoFocus
      autoCorrect={false}
      returnKeyType="search"
      placeholder={label}
      accessibilityLabel={label}
      value={text}
      onChangeText={onChange}
      startAdornment={
        isBusy ? <CircularProgress /> : <Icon n="ph-magnifying-glass" s={20} className="text-ink-2" />
      }
      endAdornment={
        text ? (
          <IconButton
            n="ph-x"
            s={16}
            size={28}
            hitSlop={{ top: 8, bottom: 8, left: 8, right: 8 }}
            accessibilityLabel={t("common.close")}
            onPress={() => onChange("")}
          />
        ) : null
      }
    />
  );
}
