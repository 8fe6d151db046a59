import { BackHandler } from "react-native";
import type { ListenForBack } from "./back-stack";

/** Android's back key or gesture. */
export const onBackKey: ListenForBack = (listener) => {
  const subscription = BackHandler.addEventListener("hardwareBackPress", listener);
  return () => subscription.remove();
};
