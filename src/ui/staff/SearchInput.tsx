import type { ReactNode } from "react";
import { Icon } from "../Icon";
import { TextField } from "../TextField";

export interface SearchInputProps {
  value?: string;
  onChange?: (text: string) => void;
  placeholder?: string;
  endAdornment?: ReactNode;
}

export function SearchInput({ value, onChange, placeholder, endAdornment }: SearchInputProps) {
  return (
    <TextField
      search
      value={value}
      onChangeText={onChange}
      placeholder={placeholder}
      accessibilityLabel={placeholder}
      returnKeyType="search"
      startAdornment={<Icon n="ph-magnifying-glass" s={18} className="text-m-muted" />}
      endAdornment={endAdornment}
    />
  );
}
