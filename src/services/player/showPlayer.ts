import { setUserHeadframe } from '../../core/state/dress.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { wordFilter } from '../../core/text/WordFilter.ts';
import type { Skeleton } from '../../engine/animation/Skeleton.ts';
import { findPicture, pictureAt, registerPictures } from '../../engine/assets/pictures.ts';
import { claim } from '../../engine/claim.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import { vipNumber } from './vipNumber.ts';

/** Where somebody is shown; what a view doesn't have is left out. */
interface PlayerTag {
  head?: Sprite;
  name?: Label;
  /** The plaque of his VIP level, if he has one. */
  vip?: Sprite;
  /** What he wears around his head. */
  frame?: Skeleton;
}

const FACE = 'art://face-01';
/** VIP levels whose plaque bears their number. */
const PLAQUES = 10;

registerPictures({
  'vip_res://*': (level) => {
    const number = vipNumber(Number(level));
    return `art://vip-${number > PLAQUES ? 'blank' : number}`;
  },
});

/** Somebody of whom a list tells already. */
export interface Person {
  name: string;
  head?: string;
  vip_level: number;
  head_frame?: number;
}

export const showPlayer = (uid: number, tag: PlayerTag): Promise<void> =>
  showPerson(hub.userManager.getUserBaseInfo({ target_user_id: uid }), tag);

export async function showPerson(
  person: Person | Promise<Person>,
  { head, name, vip, frame }: PlayerTag,
): Promise<void> {
  const parts = [head, name, vip].filter((part) => !!part);
  // A cell may be used again while names and pictures are on their way.
  const claims = parts.map((part) => claim(part));
  const isWanted = () => claims.every((still) => still());
  if (head) head.picture = pictureAt(FACE);
  if (name) name.text = '';
  if (vip) vip.picture = null;
  // Who is known is shown at once: a list would blink whenever it fills its rows.
  const player = person instanceof Promise ? await person : person;
  if (!isWanted()) return;
  if (name) name.text = player.name;
  if (frame) void setUserHeadframe(player.head_frame, frame);
  const { vip_level: level } = player;
  if (vip && level > 0) vip.picture = pictureAt(`vip_res://${level}`);
  if (head) await showHead(head, player.head);
}

/** The portrait at that address. The usual face stands there until it has come, and for who has none. */
export async function showHead(sprite: Sprite, address = ''): Promise<void> {
  const isNewest = claim(sprite);
  sprite.picture = pictureAt(FACE);
  if (!address) return;
  const load = () => hub.assetHelper.load_remote_img(address, { ext: '.png' }, sprite.node).catch(() => null);
  const picture = findPicture(address) ?? (await load());
  if (picture && isNewest()) sprite.picture = picture;
}

/** For sentences, in the order of the ids; banned words are masked. */
export const namesOf = (uids: readonly number[]): Promise<string[]> =>
  Promise.all(
    uids.map(async (uid) => wordFilter.doString((await hub.userManager.getUserBaseInfo({ target_user_id: uid })).name)),
  );

/** The same for who sits there at the table. */
export const nameAt = (seat: number): string =>
  wordFilter.doString(globalData.deskPlayers.find(({ site }) => site === seat)?.nick ?? '');

/** A name after the word "玩家", with which those begin that nobody has chosen. */
export const afterPlayer = (name: string): string => name.replace(/^玩家(?=.)/, '');
