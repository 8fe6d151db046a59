import { useState } from "react";
import { ASSIGNMENT_STATUSES, formatAssignmentStatus } from "@/domain/staff/client-texts";
import { useI18n } from "@/i18n/provider";
import { Icon } from "@/ui/Icon";
import { Menu } from "@/ui/menu/Menu";
import { Pressable } from "@/ui/Pressable";
import { StatusBadge } from "./StatusBadge";

interface CoachClientStatusMenuProps {
  status?: string | null;
  disabled?: boolean;
  onChange: (status: string) => void;
}

/** Shows and changes the status of a client's coaching. */
export function CoachClientStatusMenu({ status, disabled = false, onChange }: CoachClientStatusMenuProps) {
  const { t } = useI18n();
  const [isOpen, setIsOpen] = useState(false);
  const current = status || "active";
  return (
    <>
      <Pressable
        pressScale="none"
        hitSlop={12}
        accessibilityLabel={t("coach.clientList.changeStatus")}
        accessibilityValue={{ text: formatAssignmentStatus(current, t) }}
        disabled={disabled}
        onPress={() => setIsOpen(true)}
        className="flex-row items-center gap-6"
      >
        <StatusBadge status={current} />
        <Icon n="ph-caret-down" s={16} className="text-m-muted" />
      </Pressable>
      <Menu
        open={isOpen}
        onClose={() => setIsOpen(false)}
        title={t("coach.clientList.changeStatus")}
        selectedValue={current}
        items={ASSIGNMENT_STATUSES.map((value) => ({
          value,
          label: formatAssignmentStatus(value, t),
          disabled: value === current,
          onPress: () => onChange(value),
        }))}
      />
    </>
  );
}
