import { StyleSheet, View } from "react-native";

const LINE = { height: StyleSheet.hairlineWidth };

/** The line between two rows of a section. */
export const RowDivider = () => <View className="ms-16 bg-m-divider" style={LINE} />;
