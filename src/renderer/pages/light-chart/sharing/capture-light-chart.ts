import { pixelRatioOf } from '@/charts/surface/pixel-ratio';
import { getCssVarColor } from '@/ui/colors';
import { boxIn } from '@/ui/page-scale';

const HIGHEST_RATIO = 2;

/** What is drawn inside the element as a PNG on the page's ground; nothing when that fails. */
export function captureLightChartNode(node: HTMLElement): string | undefined {
  const ratio = Math.min(HIGHEST_RATIO, pixelRatioOf(node));
  const picture = document.createElement('canvas');
  picture.width = Math.round(node.clientWidth * ratio);
  picture.height = Math.round(node.clientHeight * ratio);
  const context = picture.getContext('2d');
  if (!context || picture.width === 0 || picture.height === 0) return undefined;
  context.scale(ratio, ratio);
  context.fillStyle = getCssVarColor('--background', node);
  context.fillRect(0, 0, node.clientWidth, node.clientHeight);
  for (const layer of node.querySelectorAll('canvas')) {
    if (layer.closest('[data-share-exclude]') || layer.width === 0 || layer.height === 0) continue;
    const { left, top, width, height } = boxIn(node, layer);
    context.drawImage(layer, left, top, width, height);
  }
  return picture.toDataURL('image/png');
}
