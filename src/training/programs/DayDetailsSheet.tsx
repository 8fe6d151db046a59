import { useRef, useState } from "react";
import { ScrollView, type TextInput } from "react-native";
import { COVER_ICONS } from "@/domain/training/program-covers";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { feedback } from "@/ui/feedback";
import { Icon } from "@/ui/Icon";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetFooter } from "@/ui/sheet/SheetFooter";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";
import { useRetainedValue } from "@/ui/use-retained-value";
import { FilterDisc } from "../library/FilterDisc";

/** The details of a new day, which are entered before its exercises. */
export interface DayDetails {
  name: string;
  description: string | null;
  coverImage: string | null;
}

interface DayDetailsSheetProps {
  open: boolean;
  /** The name that each opening begins with. */
  defaultName: string;
  /** What was entered here before, if the user comes back from the exercises. */
  entered?: DayDetails | null;
  onClose: () => void;
  /** The caller closes the sheet then. */
  onNext: (details: DayDetails) => void;
}

const LONGEST_NAME = 80;
const LONGEST_DESCRIPTION = 500;
const DISC = 60;

/** The first step to a new day of a program; its exercises are chosen next. */
export function DayDetailsSheet(props: DayDetailsSheetProps) {
  const { opening } = useRetainedValue(props.open);
  return <DayDetailsForm key={opening} {...props} />;
}

function DayDetailsForm({ open, defaultName, entered, onClose, onNext }: DayDetailsSheetProps) {
  const { t } = useI18n();
  const [proposed] = useState(defaultName);
  const [name, setName] = useState(entered?.name ?? proposed);
  const [description, setDescription] = useState(entered?.description ?? "");
  const [coverImage, setCoverImage] = useState(entered?.coverImage ?? null);
  const descriptionField = useRef<TextInput>(null);

  const toggleCover = (cover: string) => {
    feedback("select");
    setCoverImage((chosen) => (chosen === cover ? null : cover));
  };
  const next = () => onNext({ name: name.trim(), description: description.trim() || null, coverImage });

  return (
    <Sheet tall open={open} onClose={onClose}>
      <SheetHead
        title={t("mobile.addDay.title")}
        onClose={onClose}
        isUnsaved={name !== proposed || description !== "" || coverImage !== null}
      />
      <Text className="pb-8 font-semibold">{t("mobile.addDay.coverLabel")}</Text>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        className="-mx-16 mb-16"
        style={{ flexGrow: 0 }}
        contentContainerClassName="px-12"
      >
        {COVER_ICONS.map(({ src, labelKey }) => (
          <FilterDisc
            key={src}
            choosesOne
            hasCaption={false}
            label={t(labelKey)}
            iconSource={src}
            isSelected={src === coverImage}
            diameter={DISC}
            onPress={() => toggleCover(src)}
          />
        ))}
      </ScrollView>
      <TextField
        label={t("mobile.addDay.nameLabel")}
        value={name}
        onChangeText={setName}
        maxLength={LONGEST_NAME}
        returnKeyType="next"
        submitBehavior="submit"
        onSubmitEditing={() => descriptionField.current?.focus()}
        containerClassName="mb-16"
      />
      <TextField
        ref={descriptionField}
        label={t("mobile.addDay.descriptionLabel")}
        placeholder={t("mobile.addDay.descriptionPlaceholder")}
        value={description}
        onChangeText={setDescription}
        maxLength={LONGEST_DESCRIPTION}
        multiline
        minRows={3}
      />
      <SheetFooter>
        <Button
          variant="contained"
          size="large"
          fullWidth
          endIcon={<Icon n="ph-arrow-right" s={20} mirrorInRtl />}
          disabled={!name.trim()}
          onPress={next}
          className="rounded-full"
        >
          {t("mobile.addDay.next")}
        </Button>
      </SheetFooter>
    </Sheet>
  );
}
