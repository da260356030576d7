import { setUserHeadframe } from '../../core/state/dress.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { wordFilter } from '../../core/text/WordFilter.ts';
import type { Skeleton } from '../../engine/animation/Skeleton.ts';
import { findPicture, pictureAt, registerPictures } from '../../engine/assets/pictures.ts';
import type { Paint, Picture } from '../../engine/Picture.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import { me } from './me.ts';
import { vipNumber } from './vipNumber.ts';

/** The widgets that show a player's data. Widgets that are missing are skipped. */
interface PlayerTag {
  head?: Sprite;
  name?: Label;
  /** The badge of the player's VIP level, if they have one. */
  vip?: Sprite;
  /** The player's portrait frame. */
  frame?: Skeleton;
}

const DEFAULT_FACE = 'art://face-01';
/** The highest VIP number with its own badge. Above it, the badge is blank. */
const MAX_BADGE = 10;

registerPictures({
  'vip_res://*': (level) => {
    const number = vipNumber(Number(level));
    return `art://vip-${number > MAX_BADGE ? 'blank' : number}`;
  },
});

/**
 * The data of a player that `showPerson` displays. Lists of players already contain it, so it needn't be fetched for
 * each player.
 */
export interface Person {
  name: string;
  head?: string;
  vip_level: number;
  head_frame?: number;
}

/** Fetches a player's data and shows it in the widgets. That of the player on this device is already known. */
export const showPlayer = (uid: number, tag: PlayerTag): Promise<void> =>
  showPerson(uid === globalData.myUid ? me() : hub.userManager.getUserBaseInfo({ target_user_id: uid }), tag);

/** Shows a player's data in the widgets, once it has loaded. */
export async function showPerson(
  person: Person | Promise<Person>,
  { head, name, vip, frame }: PlayerTag,
): Promise<void> {
  // While the data loads, the widgets may be reused for another player.
  const isCurrent = trackAll([head, name, vip]);

  if (head) head.picture = pictureAt(DEFAULT_FACE);
  if (name) name.text = '';
  if (vip) vip.picture = null;
  const isLoading = person instanceof Promise;
  if (frame && isLoading) void setUserHeadframe(undefined, frame);

  // Player data that is already known is shown at once. Otherwise a list would flicker each time its rows are filled.
  const player = isLoading ? await person : person;
  if (!isCurrent()) return;

  if (name) name.text = player.name;
  if (frame) void setUserHeadframe(player.head_frame, frame);

  const { vip_level: level } = player;
  if (vip && level > 0) vip.picture = pictureAt(`vip_res://${level}`);
  if (head) await showHead(head, player.head);
}

/** Like `trackLatest`, for several widgets. The returned function says whether the call is the latest one for all. */
function trackAll(widgets: (Sprite | Label | undefined)[]): () => boolean {
  const checks = widgets.map((widget) => (widget ? trackLatest(widget) : () => true));
  return () => checks.every((isLatest) => isLatest());
}

/** Shows the portrait at this address. The default portrait is shown while it loads, and for players without one. */
export async function showHead(sprite: Sprite, address = ''): Promise<void> {
  const isNewest = trackLatest(sprite);
  sprite.picture = pictureAt(DEFAULT_FACE);
  if (!address) return;

  const load = () => hub.assetHelper.load_remote_img(address, { ext: '.png' }, sprite.node).catch(() => null);
  const picture = findPicture(address) ?? (await load());
  if (picture && isNewest()) sprite.picture = roundPortrait(picture);
}

/**
 * Cuts a photo from the web to a circle, because the frames around portraits are round. The game's own portraits are
 * round already, and are returned unchanged.
 */
export function roundPortrait(portrait: Picture): Picture {
  const { address, width, height, source } = portrait;
  const isPhoto = typeof source === 'function' && !findPicture(address);
  if (!isPhoto) return portrait;

  const size = Math.min(width, height);
  const paint: Paint = (canvas) => {
    canvas.arc(size / 2, size / 2, size / 2, 0, 2 * Math.PI);
    canvas.clip();
    canvas.translate((size - width) / 2, (size - height) / 2);
    source(canvas, width, height);
  };

  return { address: `round ${address}`, width: size, height: size, source: paint };
}

/** Returns players' names for use in sentences, in the order of `uids` and with banned words masked. */
export function namesOf(uids: readonly number[]): Promise<string[]> {
  const loadName = async (uid: number) => {
    const player = await hub.userManager.getUserBaseInfo({ target_user_id: uid });
    return wordFilter.doString(player.name);
  };
  return Promise.all(uids.map(loadName));
}

/** Returns the name of the player at this seat with banned words masked, or an empty string if the seat is free. */
export const nameAt = (seat: number): string =>
  wordFilter.doString(globalData.deskPlayers.find(({ site }) => site === seat)?.nick ?? '');

/**
 * Removes the word "玩家" (player) from the start of a name, for sentences that already have this word before the name.
 */
export const afterPlayer = (name: string): string => name.replace(/^玩家(?=.)/, '');
