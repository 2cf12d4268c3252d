export { useUploadLog } from './use-upload-log';
