import { clonePlainData } from '../clonePlainData.ts';
import { completeContext } from './completeContext.ts';
import { createPath } from './createPath.ts';
import { host } from './host.ts';
import { completeScreenContext, hiddenContext } from './screenContext.ts';

// What the client and its drawing libraries use of a browser's global names. The platform has none of them, so the build
// of the mini-game puts these in their place.

export const performance = {
  /** The platform's own function returns microseconds on phones, but milliseconds in its developer tools. */
  now: () => Date.now(),
  /** Lists the files that a page has loaded from a web server. A mini-game has them in its packages. */
  getEntriesByType: () => [],
};
export const navigator = { userAgent: '' };

/** The only WebGL context. */
let screenContext: WebGL2RenderingContext | null = null;

/** Adds what the platform's canvases lack. */
const completeCanvas = (canvas: HTMLCanvasElement): HTMLCanvasElement => {
  // They have no events.
  canvas.addEventListener ??= () => {};

  const getContext = canvas.getContext.bind(canvas);
  let flatContext: CanvasRenderingContext2D | undefined;
  canvas.getContext = (kind: string, options: object = {}): any => {
    if (kind === '2d') {
      flatContext ??= completeContext(getContext(kind) as CanvasRenderingContext2D);
      return flatContext;
    }

    if (canvas !== screenCanvas) return screenContext && hiddenContext(screenContext);
    const context = getContext(kind, options) as WebGL2RenderingContext | null;
    screenContext ??= context && completeScreenContext(context, options);
    return screenContext;
  };
  return canvas;
};

/** The canvas that fills the screen. The first lines of the game have created it, and show a picture on it. */
declare const GameGlobal: { firstCanvas: HTMLCanvasElement };
export const screenCanvas = completeCanvas(GameGlobal.firstCanvas);

export const document = {
  createElement(kind: string): HTMLCanvasElement {
    if (kind !== 'canvas') throw new Error(`no ${kind} on this platform`);
    return completeCanvas(host.createCanvas());
  },
  createElementNS: (_namespace: string, kind: string) => document.createElement(kind),
};

/** The drawing library asks whether a context is one of this class, which is for WebGL 1. */
export class WebGLRenderingContext {}

export const Image = function createImage() {
  return host.createImage();
};
export const Path2D = function newPath(outline?: string) {
  return createPath(outline);
};

export const structuredClone = clonePlainData;

// ---- texts

export class TextEncoder {
  encode(text: string): Uint8Array {
    return new Uint8Array(host.encode({ data: text, format: 'utf8' }));
  }
}

export class TextDecoder {
  private readonly isFatal: boolean;

  constructor(_encoding?: string, { fatal = false }: { fatal?: boolean } = {}) {
    this.isFatal = fatal;
  }

  decode(bytes: Uint8Array): string {
    const text = host.decode({ data: bytes.slice().buffer, format: 'utf8' });
    if (this.isFatal && text.includes('\uFFFD')) throw new TypeError('no valid UTF-8');
    return text;
  }
}

const BASE64 = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/';

/** Encodes a text in which every character stands for one byte. */
export function btoa(text: string): string {
  // Every three bytes become four digits. Zeros fill up the last three bytes.
  const missingCount = (3 - (text.length % 3)) % 3;
  const filledText = text + '\0'.repeat(missingCount);

  let digits = '';
  for (let index = 0; index < filledText.length; index += 3) {
    const first = filledText.charCodeAt(index);
    const second = filledText.charCodeAt(index + 1);
    const third = filledText.charCodeAt(index + 2);
    const bits = (first << 16) | (second << 8) | third;
    for (const shift of [18, 12, 6, 0]) digits += BASE64[(bits >> shift) & 63];
  }

  // Each added byte is marked by a "=" in place of the last digits.
  return digits.slice(0, digits.length - missingCount) + '='.repeat(missingCount);
}

/** Decodes a text that `btoa` has encoded. */
export function atob(base64: string): string {
  let text = '';
  let bits = 0;
  let unreadBits = 0;
  for (const digit of base64.replace(/=+$/, '')) {
    // Each digit adds six bits. As soon as there are eight, they are the next byte.
    bits = (bits << 6) | BASE64.indexOf(digit);
    unreadBits += 6;
    if (unreadBits >= 8) {
      unreadBits -= 8;
      text += String.fromCharCode((bits >> unreadBits) & 255);
    }
  }

  return text;
}

// ---- sound

let sharedContext: WechatMinigame.WebAudioContext | undefined;
const audioContext = (): WechatMinigame.WebAudioContext => {
  sharedContext ??= host.createWebAudioContext();
  return sharedContext;
};

export const AudioContext = function openOutput() {
  return audioContext();
};

export class OfflineAudioContext {
  decodeAudioData(bytes: ArrayBuffer): Promise<AudioBuffer> {
    return new Promise((done, fail) => audioContext().decodeAudioData(bytes, done, fail));
  }
}

export const GainNode = function createGain(context: WechatMinigame.WebAudioContext, { gain = 1 }: GainOptions = {}) {
  const node = context.createGain();
  node.gain.value = gain;
  // Not every version of the platform can change a volume gradually or at a later time.
  node.gain.setTargetAtTime ??= (value, time) => {
    const change = () => {
      node.gain.value = value;
    };
    const delay = time - context.currentTime;
    if (delay > 0) setTimeout(change, delay * 1000);
    else change();
    return node.gain;
  };
  node.gain.cancelScheduledValues ??= () => node.gain;
  return node;
};

export const AudioBufferSourceNode = function createSource(
  context: WechatMinigame.WebAudioContext,
  { playbackRate = 1, ...options }: AudioBufferSourceOptions,
) {
  const node = Object.assign(context.createBufferSource(), options);
  if (node.playbackRate) node.playbackRate.value = playbackRate;
  return node;
};

/** The speaker listens for touches, because sound may only start after one. */
export function addEventListener(kind: string, listener: () => void): void {
  if (kind === 'touchend') host.onTouchEnd(listener);
}
