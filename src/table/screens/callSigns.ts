import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { Opt_Enum_MJ as Code } from '../protocol/codes.ts';
import { announcementOf } from '../table.ts';

/** Names of the pictures that announce a player's move, such as 碰, by the code of the move. */
const SIGN_NAMES: Record<number, string | undefined> = {
  [Code.OPT_CHI]: 'chi',
  [Code.OPT_PENG]: 'peng',
  [Code.OPT_MGANG]: 'gang',
  [Code.OPT_AGANG]: 'gang',
  [Code.OPT_BGANG]: 'gang',
  [Code.YING_GANG]: 'gang',
  [Code.JING_GANG]: 'gang',
  [Code.FENGTOU_GANG_ZFB]: 'gang',
  [Code.FENGTOU_GANG_DNXB]: 'gang',
  [Code.OPT_HU]: 'hu',
  [Code.OPT_TING]: 'ting',
  [Code.OPT_BAOTING]: 'baoting',
  [Code.OPT_JIABEI]: 'jiabei',
  [Code.LIANG_DAO]: 'liang',
  [Code.CHAN]: 'chan',
  [Code.OPT_BUHUA]: 'buhua',
  [Code.OPT_BUHUA_DUO]: 'buhua',
  [Code.BU_PAI]: 'buhua',
  [Code.CHAQI_PAI]: 'buhua',
  [Code.GANG_SHANG_GANG]: 'gangshanggang',
};

/** Returns the name of the picture that announces a move, or an empty text if there is none. */
export const signNameOf = (code: number): string => announcementOf(code)?.sign ?? SIGN_NAMES[code] ?? '';

export function signPictureOf(code: number): string | null {
  const name = signNameOf(code);
  return name ? `art://tiles/call-${name}` : null;
}

/** How long the picture for a move takes to appear, in seconds. */
export const SIGN_ENTRY_SECONDS = 0.18;

/** How a sign disappears: it fades out, or it shrinks and flies to a player's panel, where a badge replaces it. */
export type SignEnd = { opacity: 0 } | { x: number; y: number; scale: number };

/**
 * Shows the picture that announces a move, with a sound, and removes it after `seconds`. It replaces the previous sign in
 * the same place, which would otherwise become visible again when the new one fades out.
 */
export function showSign(place: Node, sign: string, seconds: number, end: SignEnd = { opacity: 0 }): void {
  const previousSigns = place.children.filter(({ name }) => name === 'sign');
  for (const previousSign of previousSigns) fadeOut(previousSign, SIGN_ENTRY_SECONDS);

  const node = buildNode(image(sign), 'sign', place);
  node.setScale(1.6);
  node.opacity = 0;
  hub.AudioHelper.Self?.playClip(AudioName.oper_effect);
  tween(node)
    .to(SIGN_ENTRY_SECONDS, { scale: 0.86, opacity: 255 }, { ease: 'cubicOut' })
    .delay(seconds)
    .to(0.2, end)
    .call(() => node.destroy())
    .start();
}

/** Fades out a sign and removes it, even if it is still being animated. */
function fadeOut(sign: Node, seconds: number): void {
  stopTweens(sign);
  tween(sign)
    .to(seconds, { opacity: 0 })
    .call(() => sign.destroy())
    .start();
}
