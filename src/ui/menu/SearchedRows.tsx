import { useState } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { SearchInput } from "../staff/SearchInput";
import { useSearch } from "../staff/use-search";
import { Text } from "../Text";
import { MenuRows, type MenuRowsProps } from "./MenuRows";

/** A menu with a search field. */
export function SearchedRows({ items, placeholder, ...rows }: MenuRowsProps & { placeholder: string }) {
  const { t } = useI18n();
  const [search, setSearch] = useState("");
  const found = useSearch(items, ["label", "detail"], search);
  return (
    <>
      <View className="px-20 py-8">
        <SearchInput value={search} onChange={setSearch} placeholder={placeholder} />
      </View>
      {found.length > 0 ? (
        // Remounted for each search, to start at the top.
        <MenuRows key={search} {...rows} items={found} />
      ) : (
        <Text tone="secondary" className="px-20 py-12">
          {t("dataTable.noMatches")}
        </Text>
      )}
    </>
  );
}
