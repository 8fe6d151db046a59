import { useRef } from "react";
import { idOfNew } from "@/hooks/core/id-of-new";
import { useCreateSaUser, useUpdateSaUser } from "@/hooks/staff/superadmin";

export interface NewAccount {
  name: string;
  email: string;
  password: string;
  role: string;
}

/**
 * Makes an account and then its profile, or changes one that is there. For one form: a second try makes no second
 * account, but changes the one that the first try has made, whatever was typed since.
 */
export function useAccountSaving() {
  const create = useCreateSaUser();
  const begin = useCreateSaUser(undefined, { waits: false });
  const update = useUpdateSaUser();
  const madeId = useRef<string | null>(null);
  const isTried = useRef(false);

  const make = async (account: NewAccount, profile: object = {}): Promise<void> => {
    const isSecondTry = isTried.current;
    isTried.current = true;
    const { mutateAsync } = Object.keys(profile).length > 0 ? begin : create;
    madeId.current ??= idOfNew(await mutateAsync(account));
    const { password, ...named } = account;
    const rest = isSecondTry ? { ...named, account: { password }, ...profile } : profile;
    if (madeId.current && Object.keys(rest).length > 0)
      await update.mutateAsync({ id: madeId.current, ...rest });
  };
  /** Only what was changed goes out, and a password if one was typed. */
  const change = async (id: string, { password, ...changes }: { password?: string }): Promise<void> => {
    const fields = { ...changes, ...(password && { account: { password } }) };
    if (Object.keys(fields).length > 0) await update.mutateAsync({ id, ...fields });
  };
  return { make, change };
}
