import { useState } from "react";
import { useI18n } from "@/i18n/provider";
import { IconButton } from "../../IconButton";
import { Menu } from "../../menu/Menu";
import type { TableSort } from "./table-sort";

export interface SortButtonProps {
  options: readonly { key: string; label: string }[];
  sort: TableSort;
  /** Called with the chosen key, even if it is the current one. */
  onSort: (key: string) => void;
}

/** A button with a menu of sort options. */
export function SortButton({ options, sort, onSort }: SortButtonProps) {
  const { t } = useI18n();
  const [open, setOpen] = useState(false);
  const title = t("mobile.coachMobile.sortBy");
  return (
    <>
      <IconButton
        n="ph-funnel-simple"
        size={32}
        isAlone
        accessibilityLabel={title}
        onPress={() => setOpen(true)}
      />
      <Menu
        open={open}
        onClose={() => setOpen(false)}
        title={title}
        selectedValue={sort.key}
        items={options.map(({ key, label }) => ({
          value: key,
          label,
          icon: key === sort.key ? (sort.descending ? "ph-arrow-down" : "ph-arrow-up") : undefined,
          onPress: () => onSort(key),
        }))}
      />
    </>
  );
}
