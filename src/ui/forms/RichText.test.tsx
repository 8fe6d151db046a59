import { fireEvent, render, screen } from "@testing-library/react-native";
import { Linking } from "react-native";
import { RichText } from "./RichText";

test("a link opens the browser or the mail app, and nothing else", () => {
  const open = jest.spyOn(Linking, "openURL").mockRejectedValue(new Error("no mail app"));
  render(
    <RichText
      html={`<a href="https://a.b">web</a> <a href="mailto:a@b.c">mail</a> <a href="javascript:alert(1)">code</a>
        <a href="intent://x#Intent;end">intent</a> <a>nothing</a>`}
    />,
  );
  for (const text of ["web", "mail", "code", "intent", "nothing"]) fireEvent.press(screen.getByText(text));
  expect(open.mock.calls).toEqual([["https://a.b"], ["mailto:a@b.c"]]);
});
