export { ClientZoomControls } from './ClientZoomControls';
export { useContentZoom } from './use-content-zoom';
