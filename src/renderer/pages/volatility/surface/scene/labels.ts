import {
  type Camera,
  CanvasTexture,
  LinearFilter,
  Sprite,
  SpriteMaterial,
  SRGBColorSpace,
  Vector2,
  Vector3,
  type Vector3Tuple,
  type WebGLRenderer,
} from 'three';
import { clamp } from '@/shared-core/format/numbers';
import { drawSpriteText, type SpriteTextStyle } from './sprite-text';

interface SpriteLabelConfig {
  /** Of the letters in the scene: texts further away are smaller. */
  readonly size: number;
  /** Of the letters on the page, in pixels: they can be read wherever they stand, and leave room for each other. */
  readonly smallest: number;
  readonly largest: number;
  readonly weight: number;
}

const AXIS_TITLE: SpriteLabelConfig = { size: 0.065, smallest: 12, largest: 15, weight: 600 };
const TICK: SpriteLabelConfig = { size: 0.046, smallest: 11, largest: 13, weight: 400 };
const DYNAMIC_VALUE: SpriteLabelConfig = { size: 0.034, smallest: 12, largest: 14, weight: 600 };

/** A text in the scene that faces the viewer and is never hidden. */
interface SpriteLabel {
  readonly sprite: Sprite;
  /** Shown with the next frame. */
  readonly update: (text: string) => void;
}

const bufferSize = new Vector2();
const place = new Vector3();

/** Where a place is seen, in pixels of the screen, and how many of them a unit of the scene takes there. */
function locate(position: Vector3, renderer: WebGLRenderer, camera: Camera) {
  const { x: width, y: height } = renderer.getDrawingBufferSize(bufferSize);
  const distance = -place.copy(position).applyMatrix4(camera.matrixWorldInverse).z;
  const pixelsPerUnit = (height * camera.projectionMatrix.elements[5]!) / (2 * distance);
  const { x, y } = place.applyMatrix4(camera.projectionMatrix);
  return { pixelsPerUnit, x: ((x + 1) / 2) * width, y: ((y + 1) / 2) * height };
}

/** How far, as a share of its size, a picture around `middle` lies from whole pixels. */
const offPixels = (middle: number, size: number) => {
  const start = middle - size / 2;
  return (start - Math.round(start)) / size;
};

/**
 * Writes the text in just the pixels that it covers on the screen, and lays it on whole ones: a picture of letters that
 * is made smaller or moved by half a pixel is blurred.
 */
function createSprite(config: SpriteLabelConfig, style: SpriteTextStyle): SpriteLabel {
  const canvas = document.createElement('canvas');
  const context = canvas.getContext('2d');
  if (!context) throw new Error('Unable to create 2D canvas context for volatility surface label.');
  const map = new CanvasTexture(canvas);
  map.colorSpace = SRGBColorSpace;
  map.generateMipmaps = false;
  map.minFilter = LinearFilter;
  const sprite = new Sprite(new SpriteMaterial({ map, depthTest: false }));

  let text = '';
  let drawn = '';
  sprite.onBeforeRender = (renderer, _scene, camera) => {
    const { pixelsPerUnit, x, y } = locate(sprite.position, renderer, camera);
    const ratio = renderer.getPixelRatio();
    const size = Math.round(
      clamp(config.size * pixelsPerUnit, config.smallest * ratio, config.largest * ratio),
    );
    if (drawn !== `${size} ${text}`) {
      drawn = `${size} ${text}`;
      drawSpriteText(context, text, { size, weight: config.weight, ratio }, style);
      // The graphics card has kept room for the size before.
      map.dispose();
      map.needsUpdate = true;
    }
    sprite.scale.set(canvas.width / pixelsPerUnit, canvas.height / pixelsPerUnit, 1);
    sprite.center.set(0.5 + offPixels(x, canvas.width), 0.5 + offPixels(y, canvas.height));
    sprite.updateMatrixWorld();
  };
  return {
    sprite,
    update: (next) => {
      text = next;
    },
  };
}

function createFixedLabel(
  config: SpriteLabelConfig,
  text: string,
  position: Vector3Tuple,
  style: SpriteTextStyle,
): Sprite {
  const { sprite, update } = createSprite(config, style);
  sprite.position.set(...position);
  update(text);
  return sprite;
}

export const createAxisLabel = (text: string, position: Vector3Tuple, style: SpriteTextStyle) =>
  createFixedLabel(AXIS_TITLE, text, position, style);

export const createTickLabel = (text: string, position: Vector3Tuple, style: SpriteTextStyle) =>
  createFixedLabel(TICK, text, position, style);

export const createDynamicValueLabel = (style: SpriteTextStyle) => createSprite(DYNAMIC_VALUE, style);
