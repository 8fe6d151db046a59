import { useRef } from "react";
import { createdIdOf } from "@/hooks/core/created-id";
import { useCreateSaUser, useUpdateSaUser } from "@/hooks/staff/superadmin";

export interface NewAccount {
  name: string;
  email: string;
  password: string;
  role: string;
}

/**
 * Creates an account and then its profile, or changes an existing account. It belongs to one form: a retry doesn't
 * create a second account, but updates the first one with whatever was typed since.
 */
export function useAccountSaving() {
  const create = useCreateSaUser();
  const begin = useCreateSaUser(undefined, { awaitsRefetch: false });
  const update = useUpdateSaUser();
  const madeId = useRef<string | null>(null);
  const isTried = useRef(false);

  const make = async (account: NewAccount, profile: object = {}): Promise<void> => {
    const isSecondTry = isTried.current;
    isTried.current = true;
    const { mutateAsync } = Object.keys(profile).length > 0 ? begin : create;
    madeId.current ??= createdIdOf(await mutateAsync(account));
    const { password, ...named } = account;
    const rest = isSecondTry ? { ...named, account: { password }, ...profile } : profile;
    if (madeId.current && Object.keys(rest).length > 0)
      await update.mutateAsync({ id: madeId.current, ...rest });
  };
  /** Sends only the changes, and a password if one was typed. */
  const change = async (id: string, { password, ...changes }: { password?: string }): Promise<void> => {
    const fields = { ...changes, ...(password && { account: { password } }) };
    if (Object.keys(fields).length > 0) await update.mutateAsync({ id, ...fields });
  };
  return { make, change };
}
