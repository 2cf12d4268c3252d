import { Component, type ComponentType, type ErrorInfo, type ReactNode } from 'react';
import { createLogger } from '@/analytics/client-logger';

export interface ErrorFallbackProps {
  error: unknown;
  /** Under this id the error stands in the log. */
  eventId: string | null;
  /** Renders the content again. */
  resetError(): void;
}

interface Props {
  fallback: ComponentType<ErrorFallbackProps>;
  /** The content gets another chance whenever this changes, for example with the route. */
  resetKey?: string;
  children: ReactNode;
}

interface State {
  failure: { error: unknown; eventId: string } | null;
}

const boundaryLogger = createLogger('error-boundary');

/** Keeps a failing part of the interface from taking the rest along. */
export class TarvikErrorBoundary extends Component<Props, State> {
  override state: State = { failure: null };

  static getDerivedStateFromError(error: unknown): State {
    return { failure: { error, eventId: crypto.randomUUID().slice(0, 8) } };
  }

  override componentDidCatch(error: unknown, info: ErrorInfo) {
    boundaryLogger.error('Render failed', {
      action: 'render',
      error,
      context: { eventId: this.state.failure?.eventId, componentStack: info.componentStack },
    });
  }

  override componentDidUpdate(previous: Props) {
    if (this.state.failure && previous.resetKey !== this.props.resetKey) this.resetError();
  }

  resetError = () => this.setState({ failure: null });

  override render() {
    const { failure } = this.state;
    const { fallback: Fallback, children } = this.props;
    return failure ? <Fallback {...failure} resetError={this.resetError} /> : children;
  }
}
