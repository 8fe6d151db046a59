import { View } from "react-native";
import { asArray } from "@/domain/replies";
import { requestOpenBill } from "@/frame/notifications/bill-requests";
import { useMyBills } from "@/hooks/billing";
import { useQueryStatus } from "@/hooks/query-status";
import { useI18n } from "@/i18n/provider";
import { CircularProgress } from "@/ui/CircularProgress";
import { LoadFailed } from "@/ui/LoadFailed";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { Text } from "@/ui/Text";
import { BillCard } from "./BillCard";

interface MyBillsSheetProps {
  open: boolean;
  onClose: () => void;
}

function Bills({ open, onClose }: MyBillsSheetProps) {
  const { t } = useI18n();
  const list = useMyBills({ enabled: open });
  const { isFailed, isUnknown, isRetrying, retry } = useQueryStatus({ list });
  const bills = asArray(list.data);

  if (isFailed)
    return (
      <LoadFailed
        text={t("mobile.billPayment.listFailed")}
        onRetry={() => void retry()}
        retrying={isRetrying}
      />
    );
  if (isUnknown) return <CircularProgress size="large" className="self-center py-40" />;
  if (bills.length === 0)
    return (
      <Text tone="secondary" className="py-40 text-center">
        {t("mobile.billPayment.listEmpty")}
      </Text>
    );
  const openBill = (id: string) => {
    onClose();
    requestOpenBill(id);
  };
  return (
    <View className="gap-8 pb-8">
      {bills.map((bill) => (
        <BillCard key={bill.id} bill={bill} onPress={() => openBill(bill.id)} />
      ))}
    </View>
  );
}

/** Every bill that was sent to the client. A tap opens it to be paid. */
export function MyBillsSheet(props: MyBillsSheetProps) {
  const { t } = useI18n();
  return (
    <Sheet open={props.open} onClose={props.onClose}>
      <SheetHead title={t("mobile.billPayment.listTitle")} onClose={props.onClose} />
      <Bills {...props} />
    </Sheet>
  );
}
