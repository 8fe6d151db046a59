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
  ["a row that does nothing ends with nothing", { value: "", subtitle: "" }, [], ["Units"]],
  [
    "its own end takes the caret's place",
    { onPress: jest.fn(), trailing: <Text>3</Text> },
    [],
    ["Units", "3"],
  ],
  [
    "what is set stands before the caret",
    { onPress: jest.fn(), value: "kg" },
    ["ph-caret-right"],
    ["Units", "kg"],
  ],
])("%s", (_name, props, expectedIcons, expectedTexts) => {
  show(props);
  expect(icons()).toEqual(expectedIcons);
  expect(screen.getAllByText(/^/).map((text) => text.props.children)).toEqual(expectedTexts);
});

test("the whole row is pressed, and one without an action is no button", () => {
  const onPress = jest.fn();
  show({ onPress, value: "kg" });
  fireEvent.press(screen.getByRole("button", { name: /Units/ }));
  expect(onPress).toHaveBeenCalledTimes(1);
  screen.rerender(<MoreRow title="Units" />);
  expect(screen.queryByRole("button")).toBeNull();
});
