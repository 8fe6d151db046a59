import { AdminButton } from "../AdminButton";

interface TableActionProps {
  label: string;
  onClick?: () => void;
  disabled?: boolean;
}

/** An action button in a table's row. */
export function TableAction({ label, onClick, disabled }: TableActionProps) {
  return (
    <AdminButton size="sm" disabled={disabled} onClick={onClick}>
      {label}
    </AdminButton>
  );
}
