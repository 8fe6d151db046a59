import type { ReactNode } from "react";
import { SearchInput } from "../SearchInput";

export interface CoachTableSearchFieldProps {
  value: string;
  onChange: (text: string) => void;
  placeholder: string;
  /** Such as a button that sorts. */
  endAdornment?: ReactNode;
}

export function CoachTableSearchField(props: CoachTableSearchFieldProps) {
  return <SearchInput {...props} />;
}
