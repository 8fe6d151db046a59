import { useState } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { copyText } from "@/platform/clipboard";
import { shareText } from "@/platform/share-text";
import { Button } from "@/ui/Button";
import { LoadFailed } from "@/ui/LoadFailed";
import { toast } from "@/ui/notices/toast";
import { QrCode } from "@/ui/QrCode";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminModal } from "@/ui/staff/AdminModal";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";
import { useRetainedValue } from "@/ui/use-retained-value";

export interface InviteShareLabels {
  title: string;
  hint: string;
  /** What happens to people who follow the link. */
  extra: string;
  /** The link couldn't be fetched. */
  fail: string;
  copyLink: string;
  copied: string;
}

interface InviteShareModalsProps {
  open: boolean;
  onClose: () => void;
  /** Empty for none. */
  inviteLink: string;
  showLoading: boolean;
  isError: boolean;
  onRetry: () => unknown;
  labels: InviteShareLabels;
}

const INVITE_QR_SIZE = 168;

const Failure = ({ children }: { children: string }) => (
  <Text role="alert" tone="inherit" className="text-14 text-m-error">
    {children}
  </Text>
);

function SharedLink({ link, labels }: { link: string; labels: InviteShareLabels }) {
  const { t } = useI18n();
  const [isCopied, setIsCopied] = useState(false);
  const [failure, setFailure] = useState("");
  const copy = async () => {
    const isDone = await copyText(link);
    setIsCopied(isDone);
    setFailure(isDone ? "" : t("inviteShare.copyFailed"));
    if (isDone) toast.success(labels.copied);
  };
  return (
    <>
      {failure ? <Failure>{failure}</Failure> : null}
      <View className="self-center rounded-16 bg-white p-8">
        <QrCode text={link} size={INVITE_QR_SIZE} />
      </View>
      <TextField
        label={t("inviteShare.linkLabel")}
        value={link}
        size="small"
        isLeftToRight
        editable={false}
        selectTextOnFocus
        endAdornment={
          <Button size="small" startIcon={isCopied ? "ph-check" : "ph-copy"} onPress={() => void copy()}>
            {isCopied ? labels.copied : labels.copyLink}
          </Button>
        }
      />
      <AdminButton
        variant="primary"
        size="full"
        startIcon="ph-share-network"
        // Many desktop browsers can't share: the link is copied instead.
        onPress={() => void shareText(labels.title, link).catch(copy)}
      >
        {t("inviteShare.share")}
      </AdminButton>
      <Text tone="secondary" className="text-13">
        {t("inviteShare.permanentNote")}
      </Text>
      {labels.extra ? (
        <Text tone="secondary" className="text-13">
          {labels.extra}
        </Text>
      ) : null}
    </>
  );
}

/** An invitation as a code to scan, a link to copy, and something to share. */
export function InviteShareModals({
  open,
  onClose,
  inviteLink,
  showLoading,
  isError,
  onRetry,
  labels,
}: InviteShareModalsProps) {
  const { t } = useI18n();
  const { opening } = useRetainedValue(open);
  return (
    <AdminModal
      open={open}
      onClose={onClose}
      title={labels.title}
      footer={
        <AdminButton size="full" onPress={onClose}>
          {t("common.close")}
        </AdminButton>
      }
    >
      <Text tone="secondary">{labels.hint}</Text>
      {showLoading ? <Text tone="secondary">{t("loading")}</Text> : null}
      {isError ? <LoadFailed text={labels.fail} onRetry={onRetry} /> : null}
      {!showLoading && inviteLink ? <SharedLink key={opening} link={inviteLink} labels={labels} /> : null}
    </AdminModal>
  );
}
