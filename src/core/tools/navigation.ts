import { Skeleton } from '../../engine/animation/Skeleton.ts';
import { log } from '../../engine/log.ts';
import type { Node } from '../../engine/Node.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import { D } from '../config/D.ts';
import { eventMananger } from '../events/EventMananger.ts';
import { EventName } from '../events/EventName.ts';
import { init_game } from '../state/currentTable.ts';
import { randomInt } from './random.ts';
import { showNotOpenYet } from './showNotOpenYet.ts';
import { trackLatestTap } from './taps.ts';
import { getNumParms } from './texts.ts';
import { MAX_LOAD_SECONDS, withWaitingOverlay } from './withWaitingOverlay.ts';

declare module '../config/D.ts' {
  interface Tables {
    systemUI: SystemUIRow;
    btnEntry: BtnEntryRow;
  }
}

declare module '../events/Events.ts' {
  interface Events {
    on_navToAct: [target: NavigationTarget];
    on_fastgame: [];
    on_share_success: [];
  }
}

/** The activity that a link opens: either the one with this ID, or the first one of this type in a scene. */
export interface NavigationTarget {
  act_id?: number;
  act_type?: number;
  scene_id?: number;
}

/** A row of the table `systemUI`: what a button or link opens. */
export interface SystemUIRow {
  /** One of the `keywords` below, or the name of a window, which is opened with `args`. */
  uiName: string;
  args?: any;
}

/** An entry button that is defined in the configuration tables. */
export interface BtnEntryRow {
  /** Id of a `systemUI` row. */
  goto: number;
  icon?: string;
  /** An effect over the button, with its position and scale on up to three axes. */
  effurl?: string;
  effpos?: number[];
  effscale?: number[];
}

/** How the make-ten game is shared, as a value of `share_type`. */
const C10_SHARE = 21;

const ignoreResult = () => {};

/** What happens for each `uiName` in `systemUI` that isn't the name of a window. The argument is the row's `args`. */
const keywords = {
  '': () => {},
  jump: ({ appid, path }) => hub.miniGame.jump(appid, path, ignoreResult, ignoreResult),
  toAct: (args) => eventMananger.sendEvent(EventName.on_navToAct, args),
  toTown: () => hub.townBaseManager.enterSelfTown(),
  toGoldGame: ({ room_id }) => hub.deskManager.checkAndEnterGameByRoomId(room_id),
  toFastGoldGame: () => eventMananger.sendEvent(EventName.on_fastgame),
  toThirdGame: ([game]) => {
    if (!game) return log.warn('navTo: toThirdGame without a game');
    init_game(Number(game.gameid));
    hub.scenceManager.enter_thirdGame(game.scenceName);
  },
  toc10game: (rooms) => {
    if (!rooms.length) return log.warn('navTo: toc10game without a room');
    const randomRoom = rooms[randomInt(0, rooms.length)];
    hub.deskManager.checkAndEnterGameC10ttlByRoomId(randomRoom, ignoreResult);
  },
  toc10share: () =>
    share(C10_SHARE, () => {
      hub.GC10ttlService.req_share_result(C10_SHARE);
      hub.UiToast.showToast('分享成功');
      eventMananger.sendEvent(EventName.on_share_success);
    }),
  toShare: ({ share_type }) => share(share_type, () => hub.UiToast.showToast('分享成功')),
} satisfies Record<string, (args: any) => void>;

export type LinkKeyword = keyof typeof keywords;

/** Navigates to the target in a row of `systemUI`. Returns false only if there is no such row. */
export function navTo(systemUIId: number | string): boolean {
  const row = D.systemUI[systemUIId];
  if (!row) {
    log.debug('未发现UI导航:', systemUIId);
    hub.UiToast.showToast(`未配置导航UI:${systemUIId}`);
    return false;
  }

  log.debug('navTo:', row);
  const { uiName } = row;
  const args = row.args ?? [];

  const isKeyword = Object.hasOwn(keywords, uiName);
  if (isKeyword) keywords[uiName as LinkKeyword](args);
  else void openForm(uiName, args);

  return true;
}

async function openForm(name: string, args: unknown[]): Promise<void> {
  // A known window that fails to load needs no message here, because the network dialog reports that.
  if (!hub.uiManager.isWindowName(name)) return showNotOpenYet();

  const isCurrent = trackLatestTap();
  const loading = withWaitingOverlay(hub.uiManager.getUiFrmPromise(name), MAX_LOAD_SECONDS, isCurrent);
  // The table that names the window also contains its arguments, so the compiler can't check them.
  const form = (await loading) as { preShow(...args: unknown[]): void } | null;
  if (isCurrent()) form?.preShow(...args);
}

/** Returns the caption of a task's button that leads to this row of `systemUI`. */
export const linkCaption = (systemUIId: number): string =>
  D.systemUI[systemUIId]?.uiName === 'toShare' ? '去分享' : '前往';

/** Opens the target of the entry button whose number is in the node's name. Returns false if there is none. */
export function navTo_ByNodeName(nodeName: string): boolean {
  const id = getNumParms(nodeName);
  const entry = D.btnEntry[id];
  if (!entry) {
    log.debug('not find btnEntry id:', id);
    return false;
  }

  const hasTarget = navTo(entry.goto);
  if (!hasTarget) log.debug('navTo error node_name:', nodeName);
  return hasTarget;
}

/** Names of the nodes that show the picture and the animated effect of an entry button. */
export const EntryPart = { PICTURE: 'bg', EFFECT: 'eff' } as const;

/** Shows the icon of the entry button whose number is in the node's name. */
export async function initBtnRemoteIcon(button: Node): Promise<void> {
  const icon = D.btnEntry[getNumParms(button.name)]?.icon;
  const sprite = button.child(EntryPart.PICTURE)?.component(Sprite);
  if (!icon || !sprite) return;

  const isCurrent = trackLatest(sprite);
  const image = await hub.remoteAssetsHelper.load_res(icon, '.png');
  if (image && isCurrent()) sprite.picture = hub.dovImageCache.getSpriteFrame(image);
}

/** Plays the effect of the entry button. An effect without a scale stays invisible. */
export async function initBtnRemoteSpine(button: Node): Promise<void> {
  const entry = D.btnEntry[getNumParms(button.name)];
  const { effurl, effpos = [], effscale = [] } = entry ?? {};
  const effect = button.child(EntryPart.EFFECT)?.component(Skeleton);
  if (!effurl || !effect) return;

  const isCurrent = trackLatest(effect);
  const figure = await hub.assetHelper.load_res(effurl, 'skeleton');
  if (!figure || !isCurrent()) return;

  effect.figure = figure;
  effect.play('animation', true);
  effect.node.active = true;
  effect.node.setPosition(effpos[0] ?? 0, effpos[1] ?? 0, effpos[2] ?? 0);
  effect.node.setScale(effscale[0] ?? 0, effscale[1] ?? 0, effscale[2] ?? 0);
}

/** Shares a link. `type` is a value of `share_type`. `done` runs only if the player has shared it. */
function share(type: number, done: () => void): void {
  hub.shareHelper.tryShare(type, (result) => {
    const hasShared = result === 0;
    if (hasShared) done();
  });
}
