// @gorhom/bottom-sheet for tests. Like the real one it renders sheets in their host, outside of the component that
// opens them, and needs a moment to close them. The real one would never move, since tests have no layout.
import { Portal, PortalProvider } from "@gorhom/portal";
import {
  createContext,
  type ReactNode,
  useContext,
  useEffect,
  useId,
  useImperativeHandle,
  useRef,
  useState,
} from "react";
import { ScrollView, TextInput, View } from "react-native";
import { Gesture, GestureDetector, type PanGesture } from "react-native-gesture-handler";
import { openSheets } from "./open-sheets";

const CLOSES_IN = 250;

/** What tests may change and look at. */
export const sheetLayer = { ignoresRequests: false, requests: [] as string[] };

const HostContext = createContext("sheets");

export function BottomSheetModalProvider({ children }: { children: ReactNode }) {
  const host = useId();
  return (
    <HostContext value={host}>
      <PortalProvider rootHostName={host}>{children}</PortalProvider>
    </HostContext>
  );
}

type Offsets = [number, number];

interface SheetProps {
  ref?: React.Ref<{ present: () => void; dismiss: () => void; snapToIndex: (index: number) => void }>;
  onAnimate?: (from: number, to: number) => void;
  onChange?: (index: number) => void;
  onDismiss?: () => void;
  enablePanDownToClose?: boolean;
  backdropComponent?: React.ComponentType;
  activeOffsetX?: Offsets;
  activeOffsetY?: Offsets;
  failOffsetX?: Offsets;
  failOffsetY?: Offsets;
  children?: ReactNode;
}

/** The sheet's own pan gesture, which BottomSheetDraggableView.tsx wraps around the content. */
function dragOf({ activeOffsetX, activeOffsetY, failOffsetX, failOffsetY }: SheetProps): PanGesture {
  const drag = Gesture.Pan().withTestId("sheet drag");
  if (activeOffsetX) drag.activeOffsetX(activeOffsetX);
  if (activeOffsetY) drag.activeOffsetY(activeOffsetY);
  if (failOffsetX) drag.failOffsetX(failOffsetX);
  if (failOffsetY) drag.failOffsetY(failOffsetY);
  return drag;
}

export function BottomSheetModal(props: SheetProps) {
  const { ref, onAnimate, onChange, onDismiss, enablePanDownToClose, children } = props;
  const Backdrop = props.backdropComponent;
  const host = useContext(HostContext);
  const [isShown, setIsShown] = useState(false);
  const closing = useRef<ReturnType<typeof setTimeout>>(undefined);
  const latest = useRef({ onChange, onDismiss });
  useEffect(() => {
    latest.current = { onChange, onDismiss };
  });
  useEffect(() => () => clearTimeout(closing.current), []);
  useEffect(() => {
    if (!isShown) return;
    openSheets.count += 1;
    return () => {
      openSheets.count -= 1;
    };
  }, [isShown]);

  const close = () => {
    // Calls the `onDismiss` from when closing began, like `animateToPosition` in the real `BottomSheet.tsx`.
    const { onDismiss: tellOwner } = latest.current;
    closing.current ??= setTimeout(() => {
      closing.current = undefined;
      setIsShown(false);
      latest.current.onChange?.(-1);
      tellOwner?.();
    }, CLOSES_IN);
    onAnimate?.(0, -1);
  };
  useImperativeHandle(ref, () => ({
    present: () => {
      sheetLayer.requests.push("present");
      setIsShown(true);
      // The sheet reports its position only once it has opened.
      if (!closing.current) setTimeout(() => !closing.current && latest.current.onChange?.(0));
    },
    dismiss: () => {
      sheetLayer.requests.push("dismiss");
      if (!sheetLayer.ignoresRequests) close();
    },
    snapToIndex: () => {
      clearTimeout(closing.current);
      closing.current = undefined;
    },
  }));

  if (!isShown) return null;
  const drag = dragOf(props);
  if (enablePanDownToClose) drag.onEnd(close);
  return (
    <Portal hostName={host}>
      {Backdrop ? <Backdrop /> : null}
      <GestureDetector gesture={drag}>
        <View>{children}</View>
      </GestureDetector>
    </Portal>
  );
}

export const SCROLLABLE_TYPE = { SCROLLVIEW: 3 };

/** Like the real one, wraps the scroller in a gesture through which it moves together with the sheet. */
export const createBottomSheetScrollableComponent =
  <Props extends object>(_type: number, Scroller: React.ComponentType<Props>) =>
  (props: Props) => (
    <GestureDetector gesture={Gesture.Native()}>
      <Scroller {...props} />
    </GestureDetector>
  );

export const BottomSheetView = View;
export const BottomSheetScrollView = createBottomSheetScrollableComponent(
  SCROLLABLE_TYPE.SCROLLVIEW,
  ScrollView,
);
export const BottomSheetTextInput = TextInput;
export const BottomSheetFooter = View;
export const BottomSheetBackdrop = View;
export const BottomSheetFooterContainer = ({
  footerComponent: Footer,
}: {
  footerComponent: React.ComponentType;
}) => <Footer />;
export const useBottomSheetSpringConfigs = <Config,>(config: Config): Config => config;
