export { ClientZoomControls } from './ClientZoomControls';
export { readContentZoomPreference } from './preference';
export { useContentZoom } from './use-content-zoom';
