import { Redirect, useLocalSearchParams } from "expo-router";

/** Progress is a part of More; a link may name one of its sections. */
export function ProgressToMore() {
  const { section } = useLocalSearchParams();
  return <Redirect href={{ pathname: "/more", params: typeof section === "string" ? { section } : {} }} />;
}
