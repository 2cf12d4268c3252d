export { LoginRequiredEmptyState } from './LoginRequiredEmptyState';
export { TarvikUnauthorizedDialog } from './TarvikUnauthorizedDialog';
