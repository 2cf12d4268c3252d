const MEBIBYTE = 1024 * 1024;
export const MAX_IMAGE_UPLOAD_SIZE_BYTES = 5 * MEBIBYTE;

export type ImageUploadOptions = {
  /** What to say when no file was chosen. */
  requiredMessage?: string;
  maxSizeBytes?: number;
};
export type ImageUploadResult = { file: File; error: null } | { file: null; error: string };

export function formatMaxUploadSize(maxSizeBytes: number): string {
  const size = maxSizeBytes / MEBIBYTE;
  return `${Number.isInteger(size) ? size : size.toFixed(1)}MB`;
}

/** What is wrong with a file as a picture to upload, in words for the user. */
export function getImageUploadFileError(
  file: unknown,
  { requiredMessage = '未上传文件', maxSizeBytes = MAX_IMAGE_UPLOAD_SIZE_BYTES }: ImageUploadOptions = {},
): string | null {
  if (!(file instanceof File)) return requiredMessage;
  if (!file.type.startsWith('image/')) return '请上传图片文件';
  if (file.size > maxSizeBytes) return `图片大小不能超过 ${formatMaxUploadSize(maxSizeBytes)}`;
  return null;
}

export function parseImageUploadFile(file: unknown, options?: ImageUploadOptions): ImageUploadResult {
  const error = getImageUploadFileError(file, options);
  return error === null ? { file: file as File, error } : { file: null, error };
}
