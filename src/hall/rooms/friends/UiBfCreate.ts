import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { showErrorCode } from '../../../core/tools/errorMessages.ts';
import { OneAtATime } from '../../../core/tools/OneAtATime.ts';
import { MAX_COVER_SECONDS } from '../../../core/tools/retryUntilReply.ts';
import { showNotOpenYet } from '../../../core/tools/showNotOpenYet.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import type { RequestFields } from '../../../core/wire/hallMessages.ts';
import { env } from '../../../engine/env.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { gameNameOf } from '../../../services/friends/games.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { group } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { labelledCheck } from '../../../ui/kit/elements/labelledCheck.ts';
import { card, tray } from '../../../ui/kit/elements/surfaces.ts';
import { tabList } from '../../../ui/kit/elements/tabList.ts';
import { chosenGames } from './gameChoice.ts';
import type { CreateData } from './panels.ts';
import { RuleChoose } from './RuleChoose.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiBfCreate: UiBfCreate;
  }
}

/**
 * Sent in place of the player's location when a room is created. The location itself is only sent at the table, if the
 * room shows the players' positions.
 */
const UNKNOWN_POSITION = 50_000_000;

const optionCheck = (words: string, x: number, on = false) => labelledCheck(words, { at: [x, 0], on });

const layout = dialog(
  { size: [1120, 640], title: '创建房间' },
  {
    'games@TabList': tabList({ at: [-434, 36], size: [200, 388], tab: [186, 62], gap: 10 }),
    'btn_addGame@': btn('选择游戏', { color: 'paper', at: [-434, -218], size: [186, 60], fontSize: 26 }),
    content: card({ at: [108, 58], size: [852, 344] }, { 'game_content@': group({ at: [0, -20] }, {}) }),
    options: tray(
      { at: [108, -158], size: [852, 68] },
      {
        'bfIpCheck@Toggle': optionCheck('IP限制', -388),
        'bfLocation@Toggle': optionCheck('定位', -248),
        'bfLocationOut@Toggle': optionCheck('距离限制', -130),
        'bfGameEffect@Toggle': optionCheck('表情', 34, true),
        'bfReady@Toggle': optionCheck('手动准备', 152, true),
        'bfVoice@Toggle': optionCheck('语音', 316),
      },
    ),
    'btnFeedback@': btn('反馈', { color: 'paper', at: [-238, -254], size: [160, 64] }),
    'btnCreate@': btn('创建房间', { at: [394, -250], size: [280, 76] }),
    'btnClose@': closeBtn(),
  },
);

/** Creates a friend room with the player's own rules. */
@window('ui_bf://UiBfCreate', layout)
export class UiBfCreate extends formOf(layout) {
  private gameList: readonly number[] = [];
  /** Panels with the options of each game, created when the game is first selected. */
  private readonly panels = new Map<number, RuleChoose>();
  private lastRuleChosee: RuleChoose | null = null;
  private readonly requests = new OneAtATime();

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    this.btnFeedback.active = !env.native;
    this.games.chosen.on(({ id }) => this.showGameContent(id));
    UIEventListener.Get(this.btnCreate).Click(() => void this.onBtnCreateRoom(), AudioName.btnclose);
    UIEventListener.Get(this.btn_addGame).Click(() => showForm('UiBfAddGame'));
    UIEventListener.Get(this.btnFeedback).Click(() => showForm('UiHallFeedback'));
  }

  override reload(): void {
    this.initData(chosenGames());
  }

  @listen_method(EventName.on_setting_change)
  on_setting_change(key: string): void {
    if (key === 'bfGameList') this.initData(chosenGames());
  }

  initData(games: number[]): void {
    this.games.show(games.map((id) => ({ id, name: gameNameOf(id) })));
    const firstGame = games[0];
    if (firstGame !== undefined) this.games.choose(firstGame);
    else this.showGameContent();

    // Scroll to a game that was just added, because it may be far down the list.
    const addedGame = games.find((game) => !this.gameList.includes(game));
    if (addedGame) this.games.reveal(addedGame);
    this.gameList = games;
  }

  /** Shows the panel with the options of a game, or no panel at all. */
  showGameContent(game?: number): void {
    if (this.lastRuleChosee) this.lastRuleChosee.node.active = false;
    this.lastRuleChosee = null;
    if (!game) return;

    let panel = this.panels.get(game);
    if (!panel) {
      const lastSettings: CreateData | null = hub.deskManager.lastCreateRule;
      panel = new RuleChoose(this.game_content, game, lastSettings);
      this.panels.set(game, panel);
    }

    panel.node.active = true;
    this.lastRuleChosee = panel;
    this.setDefultToggle(game);
  }

  /** The options of the last room only apply to its game. For other games, the checkboxes stay as they are. */
  setDefultToggle(game: number): void {
    const lastRule = hub.deskManager.lastCreateRule;
    if (lastRule?.game_id !== game) return;
    for (const [flag, toggle] of Object.entries(this.flags)) toggle.setSilently(lastRule[flag] === 1);
  }

  /** The checkboxes below the panel, by the name under which their state is sent. */
  private get flags() {
    return {
      flg_ip: this.bfIpCheck,
      flg_gps: this.bfLocation,
      flg_gps_out: this.bfLocationOut,
      flg_emo: this.bfGameEffect,
      flg_ready: this.bfReady,
      flg_voice: this.bfVoice,
    };
  }

  async onBtnCreateRoom(): Promise<void> {
    const panel = this.lastRuleChosee;
    if (panel) await this.requests.run(() => withWaitingOverlay(this.createRoom(panel), MAX_COVER_SECONDS));
  }

  private async createRoom(panel: RuleChoose): Promise<void> {
    const flags: Record<string, number> = {};
    for (const [flag, toggle] of Object.entries(this.flags)) flags[flag] = Number(toggle.isChecked);

    const room: RequestFields<'createFriendRoom'> & CreateData = {
      ...panel.getBfRule(),
      ...flags,
      ip: await hub.stateRoomService.getIP(),
      gps_x: UNKNOWN_POSITION,
      gps_y: UNKNOWN_POSITION,
    };

    const response = await hub.stateRoomService.createStateRoom(room);
    const isCreated = !!response && response.bf_id > 0;
    if (!isCreated) {
      // If the connection dropped, no error is shown: the server may have created the room, and the next login then
      // opens it.
      if (globalData.loginState) showErrorCode(response?.err_id);
      return;
    }

    hub.deskManager.lastCreateRule = room;
    enterCreatedRoom(room, response.bf_id);
  }
}

/** Opens the table of a room that the player has just created, where they wait for others. */
function enterCreatedRoom({ game_id, rule, user_num }: CreateData, roomId: number): void {
  globalData.waitForFriends({ isNormal: true, bfID: roomId, game_id, rule, user_num });
  const hasEntered = hub.deskManager.enter_game_scene(game_id);
  if (hasEntered) return;

  globalData.leaveRoom();
  showNotOpenYet();
}
