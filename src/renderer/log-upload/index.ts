export { IssueReportDialog } from './IssueReportDialog';
export { useUploadLog } from './use-upload-log';
