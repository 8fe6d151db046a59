import { useEffect, useState } from "react";
import {
  isGoogleSignInConfigured,
  linkNativeSocialAccount,
  NATIVE_SIGN_IN_CANCELED,
} from "@/data/server/native-sign-in";
import { useI18n } from "@/i18n/provider";
import { ConnectionGroup } from "@/ui/ConnectionGroup";
import { ConnectionRow } from "@/ui/ConnectionRow";
import { Icon } from "@/ui/Icon";
import { toast } from "@/ui/notices/toast";
import { linkErrorMessage, readLinkedProviderIds } from "./sign-in-methods";

const METHODS = [{ id: "google", icon: "ph-google-logo", isLinkable: isGoogleSignInConfigured }] as const;

/** Other ways to sign in to the user's account. */
export function SignInMethodsSection() {
  const { t } = useI18n();
  /** Null until loaded. */
  const [linked, setLinked] = useState<string[] | null>(null);
  const [busyId, setBusyId] = useState<string | null>(null);
  const methods = METHODS.filter(({ isLinkable }) => isLinkable());

  useEffect(() => {
    let isShown = true;
    void readLinkedProviderIds().then((ids) => isShown && setLinked(ids));
    return () => {
      isShown = false;
    };
  }, []);

  const link = async (id: string, provider: string) => {
    setBusyId(id);
    try {
      if ((await linkNativeSocialAccount(id)) !== NATIVE_SIGN_IN_CANCELED) {
        toast.success(t("mobile.signInMethods.linkedToast", { provider }));
        setLinked(await readLinkedProviderIds());
      }
    } catch (error) {
      toast.error(linkErrorMessage(error, provider, t));
    }
    setBusyId(null);
  };

  if (methods.length === 0) return null;
  return (
    <ConnectionGroup title={t("mobile.signInMethods.title")}>
      {methods.map(({ id, icon }) => {
        const isLinked = linked?.includes(id) ?? false;
        const name = t(`mobile.signInMethods.${id}`);
        return (
          <ConnectionRow
            key={id}
            icon={<Icon n={icon} s={20} className="text-black" />}
            name={name}
            statusLabel={t(isLinked ? "mobile.signInMethods.linked" : "mobile.signInMethods.notLinked")}
            isConnected={isLinked}
            actionLabel={isLinked ? undefined : t("mobile.signInMethods.link")}
            isBusy={busyId === id}
            isDisabled={linked === null}
            onAction={() => void link(id, name)}
          />
        );
      })}
    </ConnectionGroup>
  );
}
