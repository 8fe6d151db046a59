import { useQueryClient } from "@tanstack/react-query";
import { useRef, useState } from "react";
import { requestPostLoginPermissions } from "@/data/server/native-sign-in";
import { toWesternDigits } from "@/i18n/digits";
import { useI18n } from "@/i18n/provider";
import { Checkbox } from "@/ui/Checkbox";
import { AuthHeader } from "@/ui/sign-in/AuthHeader";
import { AuthShell } from "@/ui/sign-in/AuthShell";
import { BarGhostButton } from "@/ui/sign-in/BarGhostButton";
import { BarPillButton } from "@/ui/sign-in/BarPillButton";
import { BrandBar } from "@/ui/sign-in/BrandBar";
import { TextField } from "@/ui/TextField";
import { AuthTitle } from "./AuthTitle";
import { authErrorMessage } from "./auth-error-message";
import { verifyCode } from "./auth-service";
import { FormError } from "./FormError";
import { backToEntry, finishLoginAtHome } from "./finish-login";
import { isSigningIn, runSignIn } from "./is-signing-in";
import { useFormError } from "./use-form-error";

const MIN_DIGITS = 6;
const MAX_DIGITS = 8;

/** Asks for the code of an authenticator app. It lies over the entry page on which the password was typed. */
export function TwoFactorScreen() {
  const { t } = useI18n();
  const client = useQueryClient();
  const isBusy = isSigningIn.useValue();
  const [code, setCode] = useState("");
  const [trustDevice, setTrustDevice] = useState(true);
  const [error, setError] = useFormError();
  // A code is valid only once: if a later step fails, the retry skips it.
  const isAccepted = useRef(false);

  const verify = async () => {
    if (isSigningIn.get()) return;
    if (code.length < MIN_DIGITS) return setError(t("mobile.twoFactor.invalid"));
    setError("");
    try {
      await runSignIn(async () => {
        if (!isAccepted.current) await verifyCode({ code, trustDevice });
        isAccepted.current = true;
        const isHome = await finishLoginAtHome(client);
        if (!isHome) backToEntry();
        await requestPostLoginPermissions();
        return isHome;
      });
    } catch (failure) {
      setError(authErrorMessage(failure, t));
    }
  };

  return (
    <AuthShell
      withLocaleSwitcher
      header={<AuthHeader />}
      footer={
        <BrandBar
          start={
            <BarGhostButton startIcon="back" onPress={backToEntry}>
              {t("mobile.twoFactor.back")}
            </BarGhostButton>
          }
          end={
            <BarPillButton disabled={isBusy} onPress={verify}>
              {t(isBusy ? "mobile.twoFactor.verifying" : "mobile.twoFactor.verify")}
            </BarPillButton>
          }
        />
      }
    >
      <AuthTitle title={t("mobile.twoFactor.title")} hint={t("mobile.twoFactor.body")} />
      <FormError>{error}</FormError>
      <TextField
        testID="two-factor-code"
        label={t("mobile.twoFactor.codeLabel")}
        value={code}
        onChangeText={(typed) =>
          setCode(
            toWesternDigits(typed)
              .replace(/[^0-9]/g, "")
              .slice(0, MAX_DIGITS),
          )
        }
        autoFocus
        keyboardType="number-pad"
        textContentType="oneTimeCode"
        autoComplete="one-time-code"
        isLeftToRight
        inputClassName="text-center font-bold text-24 tracking-wide6"
        returnKeyType="go"
        onSubmitEditing={verify}
      />
      <Checkbox checked={trustDevice} onChange={setTrustDevice} label={t("mobile.twoFactor.trustDevice")} />
    </AuthShell>
  );
}
