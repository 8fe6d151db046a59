import { render } from "@testing-library/react-native";
import { noteLoss } from "@/data/device/lost-data";
import { I18nProvider } from "@/i18n/provider";
import { setNoticePresenter } from "@/platform/notice";
import { DamagedData } from "./DamagedData";

jest.mock("@/frame/SessionClaim", () => ({ useIsDeviceReadyFor: () => true }));

test("only users who may have lost data are warned, and only once", () => {
  const warning = jest.fn();
  setNoticePresenter({ warning });
  const open = (userId: string) =>
    render(
      <I18nProvider>
        <DamagedData userId={userId} />
      </I18nProvider>,
    );
  noteLoss(["noah", "mia"], "outbox");
  for (const userId of ["zoe", "mia", "mia"]) open(userId).unmount();
  expect(warning).toHaveBeenCalledTimes(1);
  // The damage may also be found while the user is signed in.
  open("zoe");
  noteLoss(["zoe"], "outbox");
  expect(warning).toHaveBeenCalledTimes(2);
});
