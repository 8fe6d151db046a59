import { useI18n } from "@/i18n/provider";
import { Text } from "../../Text";

interface SearchedCountProps {
  /** How many have been loaded. */
  loaded: number;
  /** How many there are; the server may not say. */
  total: number | null | undefined;
}

/** Above a list that holds only some of the records: a search doesn't find the others. */
export function SearchedCount({ loaded, total }: SearchedCountProps) {
  const { t } = useI18n();
  if (!total || total <= loaded) return null;
  return <Text className="text-13 text-m-muted">{t("dataTable.searched", { loaded, total })}</Text>;
}
