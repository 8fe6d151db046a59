import { Component, type ReactNode } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { emitAppEvent } from "@/platform/events";
import { LoadFailed } from "./LoadFailed";

interface PartBoundaryProps {
  children?: ReactNode;
  /** What the part shows. Another one is drawn, whatever became of this one. */
  subject?: unknown;
  /** Stands in the part's place; by default a sentence and another try. */
  failed?: (tryAgain: () => void) => ReactNode;
}

interface State {
  hasFailed: boolean;
  subject: unknown;
}

/** A part that can't be drawn takes only itself down: the way to all others stays open. */
export class PartBoundary extends Component<PartBoundaryProps, State> {
  state: State = { hasFailed: false, subject: this.props.subject };

  static getDerivedStateFromError(): Partial<State> {
    return { hasFailed: true };
  }

  static getDerivedStateFromProps({ subject }: PartBoundaryProps, state: State): State | null {
    return subject === state.subject ? null : { subject, hasFailed: false };
  }

  componentDidCatch(error: unknown): void {
    // Heard by the error log.
    emitAppEvent("korvane:undrawn", error);
  }

  private tryAgain = () => this.setState({ hasFailed: false });

  render() {
    const { children, failed } = this.props;
    if (!this.state.hasFailed) return children;
    return failed ? failed(this.tryAgain) : <FailedPart onRetry={this.tryAgain} />;
  }
}

interface FailedPartProps {
  onRetry: () => void;
  /** For a part that has taken its own way out along. */
  onClose?: () => void;
}

export function FailedPart({ onRetry, onClose }: FailedPartProps) {
  const { t } = useI18n();
  return (
    <View className="grow justify-center p-24">
      <LoadFailed text={t("app.library.error")} onRetry={onRetry} onClose={onClose} />
    </View>
  );
}
