export const MAX_IMAGE_UPLOAD_SIZE_BYTES = 5 * 1024 * 1024;

type ImageChoice = { file: File; error: null } | { file: null; error: string };

/** A chosen file as a picture to upload, or what is wrong with it. */
export function parseImageUploadFile(file: File | null | undefined): ImageChoice {
  if (!file) return { file: null, error: '未上传文件' };
  if (!file.type.startsWith('image/')) return { file: null, error: '请上传图片文件' };
  if (file.size > MAX_IMAGE_UPLOAD_SIZE_BYTES) return { file: null, error: '图片大小不能超过 5MB' };
  return { file, error: null };
}

const PRELOAD_TIMEOUT_MS = 1500;

/** Waits until a picture can be shown, so that it replaces its preview without a gap. Never fails. */
export function preloadImage(address: string): Promise<void> {
  return new Promise((resolve) => {
    const image = new Image();
    const timer = setTimeout(resolve, PRELOAD_TIMEOUT_MS);
    image.onload = image.onerror = () => {
      clearTimeout(timer);
      resolve();
    };
    image.src = address;
  });
}
