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

export interface SpriteTextStyle {
  readonly fillColor: string;
  /** Around the letters, so that they can be read before lines and bars. */
  readonly strokeColor?: string;
  readonly strokeWidth?: number;
}

/** A text's box and letters, in pixels as long as it is shown at its natural size. */
interface SpriteLabelConfig {
  readonly height: number;
  readonly fontSize: number;
  readonly fontWeight: number;
}

const AXIS_TITLE: SpriteLabelConfig = { height: 64, fontSize: 28, fontWeight: 700 };
const TICK: SpriteLabelConfig = { height: 48, fontSize: 22, fontWeight: 600 };
const DYNAMIC_VALUE: SpriteLabelConfig = { height: 64, fontSize: 24, fontWeight: 600 };

const LARGEST_RATIO = 2;
/** On the page; smaller ones cannot be read, however far away they stand. */
const SMALLEST_LETTERS = 10;

/** A text in the scene that faces the viewer and is never hidden. */
export interface SpriteLabel {
  readonly sprite: Sprite;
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

/**
 * Writes the text in just the pixels that it covers on the screen, and lays it on whole ones: a picture of letters that
 * is made smaller or moved by half a pixel is blurred. `height` is that of the text's box in the scene.
 */
export function createSprite(
  position: Vector3Tuple,
  height: number,
  config: SpriteLabelConfig,
  style: SpriteTextStyle,
): SpriteLabel {
  const canvas = document.createElement('canvas');
  const context = canvas.getContext('2d');
  if (!context) throw new Error('Unable to create 2D canvas context for volatility surface label.');
  const texture = new CanvasTexture(canvas);
  texture.colorSpace = SRGBColorSpace;
  texture.generateMipmaps = false;
  texture.minFilter = LinearFilter;
  const sprite = new Sprite(new SpriteMaterial({ map: texture, depthTest: false, toneMapped: false }));
  sprite.position.set(...position);

  let text = '';
  let written = '';
  const write = (letters: number) => {
    if (written === `${letters} ${text}`) return;
    written = `${letters} ${text}`;
    drawSpriteText(context, text, { ...config, fontSize: letters }, style, letters / config.fontSize);
    // The card keeps room for one size only.
    texture.dispose();
    texture.needsUpdate = true;
  };
  sprite.onBeforeRender = (renderer, _scene, camera) => {
    const { pixelsPerUnit, x, y } = locate(sprite.position, renderer, camera);
    const natural = (height * pixelsPerUnit * config.fontSize) / config.height;
    const smallest = SMALLEST_LETTERS * renderer.getPixelRatio();
    write(Math.round(clamp(natural, smallest, LARGEST_RATIO * config.fontSize)));
    sprite.scale.set(canvas.width / pixelsPerUnit, canvas.height / pixelsPerUnit, 1);
    sprite.updateMatrixWorld();
    const missing = (middle: number, size: number) => Math.round(middle - size / 2) - (middle - size / 2);
    sprite.center.set(
      0.5 - missing(x, canvas.width) / canvas.width,
      0.5 - missing(y, canvas.height) / canvas.height,
    );
  };
  return {
    sprite,
    update: (next) => {
      text = next;
    },
  };
}

/** Fits the canvas to the text and writes it into the middle. */
function drawSpriteText(
  context: CanvasRenderingContext2D,
  text: string,
  { fontSize, fontWeight }: SpriteLabelConfig,
  { fillColor, strokeColor, strokeWidth = 0 }: SpriteTextStyle,
  ratio: number,
): void {
  const { canvas } = context;
  const font = `${fontWeight} ${fontSize}px ${getComputedStyle(document.body).fontFamily || 'sans-serif'}`;
  const margin = Math.ceil(strokeWidth * ratio) + 1;
  context.font = font;
  canvas.width = Math.ceil(context.measureText(text).width) + 2 * margin;
  canvas.height = Math.ceil(fontSize * 1.3) + 2 * margin;
  Object.assign(context, { font, textBaseline: 'middle', lineJoin: 'round', lineWidth: strokeWidth * ratio });
  const middle = Math.round(canvas.height / 2);
  if (strokeColor && strokeWidth > 0) {
    context.strokeStyle = strokeColor;
    context.strokeText(text, margin, middle);
  }
  context.fillStyle = fillColor;
  context.fillText(text, margin, middle);
}

const written = (label: SpriteLabel, text: string): Sprite => {
  label.update(text);
  return label.sprite;
};

export const createAxisLabel = (
  text: string,
  position: Vector3Tuple,
  style: SpriteTextStyle,
  height = 0.15,
): Sprite => written(createSprite(position, height, AXIS_TITLE, style), text);

export const createTickLabel = (text: string, position: Vector3Tuple, style: SpriteTextStyle): Sprite =>
  written(createSprite(position, 0.1, TICK, style), text);

export const createDynamicValueLabel = (style: SpriteTextStyle): SpriteLabel =>
  createSprite([0, 0, 0], 0.09, DYNAMIC_VALUE, style);
