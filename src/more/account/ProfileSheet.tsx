import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { useLeave } from "@/ui/leaving/leave-guard";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { SheetScroll } from "@/ui/sheet/SheetScroll";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";
import { ChangePasswordForm } from "./ChangePasswordForm";
import { ProfileDetails } from "./ProfileDetails";

interface ProfileSheetProps {
  open: boolean;
  onClose: () => void;
}

/** The user's profile, and the form for another password. */
function Profile({ open, onClose }: ProfileSheetProps) {
  const { t } = useI18n();
  const leave = useLeave();
  const { isOpen: changesPassword, open: changePassword, close: back } = useDisclosure();
  return (
    <View className="flex-1">
      <SheetHead
        title={t(changesPassword ? "app.dialog.profile.changePassword" : "app.dialog.profile.title")}
        onBack={changesPassword ? () => leave(back) : undefined}
        onClose={onClose}
      />
      <SheetScroll className="-mx-16 flex-1" contentContainerClassName="px-16 pt-8 pb-32">
        {changesPassword ? (
          <ChangePasswordForm onBack={back} onSuccess={back} />
        ) : (
          <ProfileDetails active={open} onChangePassword={() => changePassword(true)} />
        )}
      </SheetScroll>
    </View>
  );
}

/** Each opening starts with the profile, without an open editor or a half-typed password. */
export function ProfileSheet({ open, onClose }: ProfileSheetProps) {
  const { opening } = useRetainedValue(open);
  return (
    <Sheet open={open} onClose={onClose} screen>
      <Profile key={opening} open={open} onClose={onClose} />
    </Sheet>
  );
}
