import type {
  InfoRateIndicator,
  ProductThresholdConfig,
  ThresholdEntry,
  ThresholdOperator,
} from '../records/info-rate';

/** One count as it stands and as it would stand after the order; written as the gateway writes it. */
export interface ThresholdCheckItem {
  readonly indicator: InfoRateIndicator;
  readonly op: ThresholdOperator;
  readonly threshold: number;
  readonly current_value: number;
  readonly predicted_value: number;
  readonly triggered: boolean;
}

interface ThresholdRef {
  readonly instrumentId: string;
  readonly indicator: InfoRateIndicator;
}

export interface SaveThresholdsInput {
  readonly set: readonly (ThresholdRef & ThresholdEntry)[];
  readonly remove: readonly ThresholdRef[];
  /** What to fill in for every instrument of a product. */
  readonly templateConfig?: ProductThresholdConfig;
}

export interface SaveThresholdsResult {
  readonly success: boolean;
  readonly templateOnly: boolean;
  readonly failures: readonly (ThresholdRef & {
    readonly kind: 'set' | 'remove';
    readonly message: string;
  })[];
  /** Some changes were never answered: they may have been taken. */
  readonly timedOut: boolean;
  readonly productThresholdConfig?: ProductThresholdConfig;
}
