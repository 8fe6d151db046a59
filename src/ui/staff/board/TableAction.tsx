import { AdminButton } from "../AdminButton";

interface TableActionProps {
  label: string;
  onClick?: () => void;
  disabled?: boolean;
}

/** What can be done with a row of a table. */
export function TableAction({ label, onClick, disabled }: TableActionProps) {
  return (
    <AdminButton size="sm" disabled={disabled} onClick={onClick}>
      {label}
    </AdminButton>
  );
}
