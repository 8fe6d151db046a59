import { Component, type ReactNode } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { emitAppEvent } from "@/platform/events";
import { LoadFailed } from "./LoadFailed";

interface ErrorBoundaryProps {
  children?: ReactNode;
  /** Identifies what the part shows: a new value resets the error. */
  resetKey?: unknown;
  /** The fallback; by default a message with a retry button. */
  fallback?: (tryAgain: () => void) => ReactNode;
}

interface State {
  hasFailed: boolean;
  resetKey: unknown;
}

/** An error boundary for one part of a screen: the rest stays usable. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, State> {
  state: State = { hasFailed: false, resetKey: this.props.resetKey };

  static getDerivedStateFromError(): Partial<State> {
    return { hasFailed: true };
  }

  static getDerivedStateFromProps({ resetKey }: ErrorBoundaryProps, state: State): State | null {
    return resetKey === state.resetKey ? null : { resetKey, hasFailed: false };
  }

  componentDidCatch(error: unknown): void {
    // The error log listens to this event.
    emitAppEvent("korvane:undrawn", error);
  }

  private tryAgain = () => this.setState({ hasFailed: false });

  render() {
    const { children, fallback } = this.props;
    if (!this.state.hasFailed) return children;
    return fallback ? fallback(this.tryAgain) : <ErrorFallback onRetry={this.tryAgain} />;
  }
}

interface ErrorFallbackProps {
  onRetry: () => void;
  /** For a part whose own close button is gone with it. */
  onClose?: () => void;
}

export function ErrorFallback({ onRetry, onClose }: ErrorFallbackProps) {
  const { t } = useI18n();
  return (
    <View className="grow justify-center p-24">
      <LoadFailed text={t("app.library.error")} onRetry={onRetry} onClose={onClose} />
    </View>
  );
}
