import { addTarvikBreadcrumb } from '@/analytics/breadcrumbs';
import { configureClientLogger } from '@/analytics/client-logger';
import { getElectronAPI } from '../../ground/window/desktop-bridge';

// The first thing a window does: stores that are created as their modules load may already write to the log.
configureClientLogger({ addBreadcrumb: addTarvikBreadcrumb, getElectronApi: getElectronAPI });
