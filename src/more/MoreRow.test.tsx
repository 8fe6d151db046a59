import { fireEvent, render, screen } from "@testing-library/react-native";
import { Icon } from "@/ui/Icon";
import { Text } from "@/ui/Text";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";
import { MoreRow, type MoreRowProps } from "./MoreRow";

const show = (props: Partial<MoreRowProps>) =>
  render(<MoreRow title="Units" {...props} />, { wrapper: ThemeProvider });
const icons = () => screen.UNSAFE_queryAllByType(Icon).map(({ props }) => props.n);

test.each<[string, Partial<MoreRowProps>, string[], string[]]>([
  ["a row that opens something has a caret", { onPress: jest.fn() }, ["ph-caret-right"], ["Units"]],
  ["a row without an action has no caret", { value: "", subtitle: "" }, [], ["Units"]],
  [
    "a trailing element replaces the caret",
    { onPress: jest.fn(), trailing: <Text>3</Text> },
    [],
    ["Units", "3"],
  ],
  [
    "a value is shown beside the caret",
    { onPress: jest.fn(), value: "kg" },
    ["ph-caret-right"],
    ["Units", "kg"],
  ],
])("%s", (_name, props, expectedIcons, expectedTexts) => {
  show(props);
  expect(icons()).toEqual(expectedIcons);
  expect(screen.getAllByText(/^/).map((text) => text.props.children)).toEqual(expectedTexts);
});

test("the whole row is a button, and a row without an action is none", () => {
  const onPress = jest.fn();
  show({ onPress, value: "kg" });
  fireEvent.press(screen.getByRole("button", { name: /Units/ }));
  expect(onPress).toHaveBeenCalledTimes(1);
  screen.rerender(<MoreRow title="Units" />);
  expect(screen.queryByRole("button")).toBeNull();
});
