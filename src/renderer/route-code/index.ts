export { CodeValidationWrapper } from './CodeValidationWrapper';
export {
  buildProductRouteCode,
  CodeFormat,
  getCodeValidationResult,
  type ValidationResult,
  ValidationResultType,
} from './code-format';
export { ErrorState } from './ErrorState';
export { useCodeValidation } from './use-code-validation';
