import { Children, isValidElement, type ReactElement, type ReactNode } from "react";
import { View } from "react-native";
import { AdminButton, type AdminButtonProps } from "./AdminButton";

type ButtonElement = ReactElement<AdminButtonProps>;

const isButton = (child: unknown): child is ButtonElement =>
  isValidElement(child) && child.type === AdminButton;

/** The buttons of a footer, if it is a row with nothing else. */
function buttonsOf(footer: ReactNode): ButtonElement[] {
  if (!isValidElement<{ className?: unknown; children?: ReactNode }>(footer)) return [];
  const { className, children } = footer.props;
  if (!String(className ?? "").includes("flex-row")) return [];
  const content = Children.toArray(children);
  const buttons = content.filter(isButton);
  return buttons.length === content.length ? buttons : [];
}

/**
 * Arranges the buttons of a staff sheet. Two are placed side by side: the first one is as wide as its text needs, within
 * 24 to 50 %, and the second one takes the rest. More are stacked with the last one on top, and the others without a
 * `variant` become text buttons.
 */
export function arrangeFooter(footer: ReactNode): ReactNode {
  const buttons = buttonsOf(footer);
  if (buttons.length < 2) return footer;
  if (buttons.length === 2) {
    const [first, second] = buttons;
    return (
      <View className="flex-row gap-10">
        <AdminButton
          key={first?.key}
          {...first?.props}
          size="full"
          className="min-w-[24%] max-w-[50%] px-12"
        />
        <AdminButton key={second?.key} {...second?.props} size="full" className="flex-1" />
      </View>
    );
  }
  const [top, ...others] = buttons.reverse();
  return (
    <View className="gap-10">
      <AdminButton {...top?.props} size="full" className={undefined} />
      {others.map(({ key, props }) => (
        <AdminButton
          key={key}
          {...props}
          {...(props.variant ? undefined : ({ variant: "ghost", color: "inherit" } as const))}
          size="full"
          className={undefined}
        />
      ))}
    </View>
  );
}
