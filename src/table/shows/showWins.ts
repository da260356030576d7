import { settingHelper } from '../../core/records/SettingHelper.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import { readyToShow } from '../../engine/assets/preloading.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import type { Board, SeatTiles } from '../board/Board.ts';
import { revealHands } from '../board/changes.ts';
import type { mjClientBase } from '../client/mjClientBase.ts';
import { mjDataBase } from '../client/mjDataBase.ts';
import type { Step } from '../client/steps.ts';
import { mjTools } from '../mjTools.ts';
import type { common } from '../protocol/common.ts';
import type { Seat, View } from '../protocol/seats.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { CAMERA_MOVES } from './cameraMoves.ts';

/**
 * All players' hands at the end and, for each seat, the name of the winning hand. The name is empty for players who
 * haven't won.
 */
interface Wins {
  players: MessageOf<typeof common.OPT_DAOPAI>['players'];
  huNames: string[];
}

/** How long the camera shows the winning hand from above at the end of its move, in seconds. */
const LOOK_TIME = 2;
const FADE_TIME = 0.4;
/** Seconds between the last move of a hand and the first winner's hand being shown. */
const PAUSE_BEFORE_WINS = 0.5;

const winNameOf = ({ huNames }: Wins, site: Seat) => huNames[site]?.trim() ?? '';

/** Turns the winners' hands face up on the board. The other hands stay hidden. */
export function revealWinners(board: Board, wins: Wins): void {
  const winners = wins.players.filter(({ pSite: site }) => winNameOf(wins, site));
  revealHands(board, { players: winners }, tableData(mjDataBase));
}

/** Shows the winners' hands one after the other. A camera moves over great hands, which are wins of a high value. */
export async function showWins(client: mjClientBase, wins: Wins, isCurrent = () => true): Promise<void> {
  const { gameDesk, data } = client;
  const winners = [...wins.huNames.keys()].filter((site) => winNameOf(wins, site));

  data.hasShownWins = winners.length > 0;
  await gameDesk.wait(PAUSE_BEFORE_WINS);

  for (const site of winners) {
    const isFilmed = canPlayCameraAni(data.bigHuType, winNameOf(wins, site));
    const cameraForm = isFilmed ? await hub.uiManager.getUiFrmPromise('uiGameCameraShow') : null;
    // The window's background is visible at once, so it has to be loaded first.
    if (cameraForm) await readyToShow(cameraForm.node);
    if (!isCurrent()) return;

    if (cameraForm) await filmHand(client, site, cameraForm);
    else await revealHand(client, site);
  }
}

/** Step for `WIN_ANIMATION`, which many games use. */
export const winsStep: Step<mjClientBase> = { change: revealWinners, play: showWins, holdSeconds: 30 };

/**
 * Whether a camera moves over the winning hand: only for great hands in coin rooms, if the player hasn't switched it
 * off.
 */
function canPlayCameraAni(greatHands: ReadonlySet<string>, name: string): boolean {
  return settingHelper.deskCameraAni && globalData.isForCoins() && greatHands.has(name);
}

async function revealHand({ gameDesk }: mjClientBase, site: Seat): Promise<void> {
  gameDesk.layDown(site);
  gameDesk.play_handeff(site);
  hub.AudioHelper.Self?.playClip(AudioName.desk_daopai);
  await gameDesk.wait(0.6);
}

/** Returns the name of the camera move over a winning hand. It ends where the whole hand is visible and upright. */
function cameraMoveOver({ melds }: SeatTiles, view: View): string {
  if (view === 2) return 'riseAboveOpposite';
  const isOwnHandWithMelds = view === 0 && melds.length > 0;
  return isOwnHandWithMelds ? 'riseAboveOwnMelds' : 'camera_move_on_lookRightRotateToTop';
}

type CameraForm = import('./uiGameCameraShow.ts').uiGameCameraShow;

/** Moves the camera over a winning hand. The camera move decides when the tiles are turned up. */
async function filmHand({ gameDesk, data }: mjClientBase, site: Seat, form: CameraForm): Promise<void> {
  const playSound = (name: string) => hub.AudioHelper.Self?.playClip(name);

  // These events are sent at certain times of the camera move.
  form.registerAniEvent({
    playCameraSound: () => playSound(AudioName.desk_gang),
    playDaoOneAni: () => playSound(AudioName.eff_lightning_buhua),
    playDaoAni: () => {
      gameDesk.layDown(site);
      playSound(AudioName.desk_daopai);
      playSound(AudioName.eff_lightning_hu);
      form.flashLightning();
    },
  });

  const moveName = cameraMoveOver(data.board.seats[site]!, mjTools.site_2_index(site));
  form.playAni(site, null, moveName);
  const moveSeconds = CAMERA_MOVES[moveName]!.seconds;
  await gameDesk.wait(moveSeconds + LOOK_TIME);

  form.destroyRender(true);
  await gameDesk.wait(FADE_TIME);
}
