import type { PixelGrid } from '@/charts/surface/pixel-ratio';
import type { PaneStack } from '../layout/pane-stack';

type PictureNeeds = {
  stack: PaneStack;
  size: Readonly<{ width: number; height: number }>;
  pixels: PixelGrid;
};

/** Takes pictures of a chart. */
export function createPictures({ stack, size, pixels }: PictureNeeds) {
  return {
    /** As sharp as on the screen. */
    getConvertPictureUrl(includeOverlay = false, type = 'jpeg', backgroundColor = '#FFFFFF'): string {
      const { width, height } = size;
      const { ratio } = pixels;
      const canvas = document.createElement('canvas');
      canvas.width = Math.round(width * ratio);
      canvas.height = Math.round(height * ratio);
      const picture = canvas.getContext('2d');
      if (!picture) return '';
      picture.scale(ratio, ratio);
      for (const pane of stack.panes) {
        stack.separators.get(pane)?.drawInto(picture);
        pane.drawInto(picture, includeOverlay);
      }
      // Last: grids and volumes are drawn beneath what is there, and would lie beneath the ground too.
      picture.globalCompositeOperation = 'destination-over';
      picture.fillStyle = backgroundColor;
      picture.fillRect(0, 0, width, height);
      return canvas.toDataURL(`image/${type}`);
    },
  };
}
