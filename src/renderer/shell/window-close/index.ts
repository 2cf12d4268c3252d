export { requestWindowCloseConfirmation } from './close-requests';
export { WindowCloseCoordinator } from './WindowCloseCoordinator';
