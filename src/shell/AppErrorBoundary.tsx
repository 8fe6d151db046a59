import { Component, type ReactNode } from "react";
import { ScrollView, View } from "react-native";
import { reportError } from "@/data/server/error-reports";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";

interface State {
  error: { thrown: unknown } | null;
}

const TRY_AGAIN = "Try again";

/** Shows what went wrong instead of a blank screen. Its texts stay English: the translations may be what failed. */
export class AppErrorBoundary extends Component<{ children: ReactNode }, State> {
  state: State = { error: null };

  static getDerivedStateFromError(thrown: unknown): State {
    return { error: { thrown } };
  }

  componentDidCatch(error: unknown): void {
    reportError(error, { source: "render" });
  }

  render() {
    if (!this.state.error) return this.props.children;
    const { thrown } = this.state.error;
    const message = (thrown as Error | null)?.message || String(thrown);
    return (
      <View className="flex-1 items-center justify-center gap-16 bg-background p-24">
        <Text variant="h2">Something went wrong</Text>
        <ScrollView className="max-h-[240px]" style={{ flexGrow: 0 }}>
          <Text variant="body-sm" tone="secondary">
            {message}
          </Text>
        </ScrollView>
        <Button variant="contained" onPress={() => this.setState({ error: null })}>
          {TRY_AGAIN}
        </Button>
      </View>
    );
  }
}
