import { D } from '../../../../core/config/D.ts';
import { AssistantUIType } from '../../../../core/constants/AssistantUIType.ts';
import { listen_method } from '../../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { EventAssistant, EventName } from '../../../../core/events/EventName.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { coalesceCalls } from '../../../../core/tools/coalesceCalls.ts';
import { OneAtATime } from '../../../../core/tools/OneAtATime.ts';
import type { AssistantData } from '../../../../core/wire/hall/assistants.ts';
import { Hall, type HallReply } from '../../../../core/wire/hallMessages.ts';
import type { Stop } from '../../../../engine/clock.ts';
import type { Node } from '../../../../engine/Node.ts';
import { Sprite } from '../../../../engine/widgets/Sprite.ts';
import { Toggle } from '../../../../engine/widgets/Toggle.ts';
import { hub } from '../../../../hub.ts';
import { me } from '../../../../services/player/me.ts';
import type { UserChange } from '../../../../services/player/UserData.ts';
import { AudioName } from '../../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { leaveScreen } from '../../../../ui/forms/screens.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../../ui/forms/UiFrmBase.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { slideIn } from '../../../main/edges.ts';
import { showHelp } from '../../../widgets/showHelp.ts';
import { isFollower } from '../rules/ownership.ts';
import { assistantView } from '../rules/view.ts';
import { assistantService, assistantsChanged } from '../service/assistantService.ts';
import { startLesson } from '../tutorial/startLesson.ts';
import { showCell } from './assistantCell.ts';
import { REQUEST_ACTIONS, WINDOW_ACTIONS } from './buttonActions.ts';
import { layout } from './layout.ts';
import { costLayout, setPulsing, showCost, showQuality } from './parts.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    UiAssistantMain: UiAssistantMain;
  }
}

declare module '../../../../core/events/Events.ts' {
  interface Events {
    on_Hide: [place: AssistantUIType];
    on_Set: [assistantId: number, place: AssistantUIType];
    on_assistant_to_hall: [];
  }
}

type View = NonNullable<ReturnType<typeof assistantView>>;
type WindowButton = keyof typeof WINDOW_ACTIONS;
type RequestButton = keyof typeof REQUEST_ACTIONS;

const RULES_ID = 8005;

/** Sorts the owned assistants first. Within each group, the server's order applies. */
const sortAssistants = (assistants: AssistantData[]): AssistantData[] =>
  assistants.sort((a, b) => b.is_lock - a.is_lock || a.sort - b.sort);

/** Shows all assistants. The player can buy them, upgrade them, give them presents and send them out to play. */
@window('hall_assistant://UiAssistantMain', layout)
export class UiAssistantMain extends formOf(layout) {
  /** All assistants, with the owned ones first. */
  private assistants: AssistantData[] = [];
  /** Kind of the assistant that is shown. */
  private chosenKind = 0;
  /** Kinds of assistants for which no advertisement was available. */
  private readonly kindsWithoutAdvert = new Set<number>();
  /**
   * Whether the player would rather pay coins than watch an advertisement to raise the assistant's closeness (how much
   * she likes the player).
   */
  private paysCoins = false;
  /** Whether the panel is open in which the player chooses the assistant's stake (the coins that she takes along). */
  private isSettingOut = false;
  private isLessonDue = false;
  /** Values of the assistant that a tutorial shows instead of the real ones. */
  private sampleValues: Partial<AssistantData> = {};
  private readonly requests = new OneAtATime();
  private stops: Stop[] = [];

  private get currentAssistant(): AssistantData | undefined {
    return this.assistants.find(({ assistant_id }) => assistant_id === this.chosenKind);
  }

  override init(node: Node): void {
    super.init(node);
    this.assistantComp.place = AssistantUIType.Assistent;
    UIEventListener.Get(this.btn_back).Click(
      () => leaveScreen(this, EventName.on_assistant_to_hall),
      AudioName.btnclose,
    );

    UIEventListener.Get(this.btn_rule).Click(() => showHelp(RULES_ID));
    this.bindAssistantButtons();
    this.stops = [
      assistantsChanged.on(() => void this.loadAssistants()),
      this.note.retried.on(() => void this.loadAssistants()),
      this.panel_setbattle.cancelled.on(() => this.setStakePanelOpen(false)),
      this.toggleContainer.chosen.on((_, page) => this.showPage(page)),
      this.toggle_closeness_ad.component(Toggle)!.changed.on((on) => {
        this.paysCoins = !on;
        this.draw();
      }),
    ];
  }

  /** Connects the buttons for the shown assistant. Both tables list the actions by the names of the buttons. */
  private bindAssistantButtons(): void {
    for (const [name, openWindow] of Object.entries(WINDOW_ACTIONS)) {
      const button = this[name as WindowButton];
      UIEventListener.Get(button).Click(() => {
        if (this.currentAssistant) void openWindow(this.currentAssistant, this);
      });
    }

    // While one of these requests is running, taps on all buttons of this table are ignored.
    for (const [name, sendRequest] of Object.entries(REQUEST_ACTIONS)) {
      const button = this[name as RequestButton];
      UIEventListener.Get(button).Click(() => void this.runOnce((record) => sendRequest(record, this)));
    }
  }

  override unload(): void {
    super.unload();
    for (const stop of this.stops) stop();
  }

  override reload(): void {
    // Forget what the player chose when the window was open before.
    this.chosenKind = 0;
    this.kindsWithoutAdvert.clear();
    this.isSettingOut = false;
    this.paysCoins = false;

    // Only show that the assistants are loading.
    this.setContentVisible(false);
    this.panel_setbattle.setVisible(false, { animate: false });
    this.panel_battle.setVisible(false, { animate: false });
    this.note.showState('loading', 0);
    void this.checkGuide();
  }

  /** Shows or hides the list of assistants, and everything about the chosen one. */
  private setContentVisible(isVisible: boolean): void {
    this.acts.active = isVisible;
    this.root_r.active = isVisible;
    this.root_l.active = isVisible;
  }

  override onPlayHideEnd(): void {
    eventMananger.sendEvent(EventAssistant.on_Hide, AssistantUIType.Assistent);
  }

  // ---- data from the server

  /** Fetches the assistants, then starts a tutorial if one is due. */
  checkGuide(): Promise<void> {
    this.isLessonDue = true;
    return this.loadAssistants();
  }

  private readonly loadAssistants = coalesceCalls(async () => {
    if (!this.node.active) return;
    const isCurrent = this.trackOpening();
    const reply = await assistantService.getAssistantInfo({ a_type: 0 });
    if (!isCurrent()) return;
    if (reply) this.applyReply(reply);
    this.note.showState(reply ? 'loaded' : 'failed', this.chosenKind);
  });

  private applyReply(reply: HallReply<'getAssistants'>): void {
    this.assistants = sortAssistants(reply.assistant_arr.filter(({ assistant_id }) => D.assistant[assistant_id]));
    if (this.currentAssistant) this.draw();
    else this.showFirst();
    if (this.isLessonDue) this.startDueLesson(reply);
  }

  private startDueLesson(reply: HallReply<'getAssistants'>): void {
    this.isLessonDue = false;
    const stage = hub.assistantManager.getGuideStage(reply);
    if (stage >= 0) startLesson(stage);
  }

  /** Starts with the assistant who follows the player, if there is one. */
  private showFirst(): void {
    const first = this.assistants.find(isFollower) ?? this.assistants[0];
    if (!first) return;

    this.setContentVisible(true);
    this.choose(first.assistant_id);
    this.list.scrollToPage(this.assistants.indexOf(first), 1);
    slideIn([
      { group: this.compTop, fromY: 120 },
      { group: this.root_l, fromX: -300 },
      { group: this.root_r, fromX: 560 },
    ]);
  }

  // ---- display

  choose(kind: number): void {
    if (kind === this.chosenKind) return;
    this.chosenKind = kind;
    this.isSettingOut = false;
    this.draw();
  }

  private showPage(page: number): void {
    this.panel0.active = page === 0;
    this.panel1.active = page === 1;
  }

  private draw(): void {
    this.drawList();
    if (!this.currentAssistant) return;

    const record = { ...this.currentAssistant, ...this.sampleValues };
    const view = assistantView(record, {
      vip_level: me().vip_level,
      noAdvert: this.kindsWithoutAdvert.has(this.chosenKind),
      paysCoins: this.paysCoins,
    });
    if (!view) return;

    this.drawAssistant(record, view);
    this.drawPanels(record, view);
  }

  private drawList(): void {
    this.list.show('assistants', this.assistants, (node, entry) => {
      showCell(node, entry, entry.assistant_id === this.chosenKind);
      UIEventListener.Get(node).Click(() => this.choose(entry.assistant_id));
    });
  }

  private drawAssistant(record: AssistantData, view: View): void {
    // The figure in this window receives the event, and changes to this assistant.
    eventMananger.sendEvent(EventAssistant.on_Set, record.assistant_id, AssistantUIType.Assistent);

    const wasReportVisible = this.btn_getreport.active;
    this.applyView(view);
    // The button for the report pulses. Don't start the animation again if the button was already visible.
    if (!wasReportVisible) setPulsing(this.btn_getreport, view.shown.btn_getreport);

    showQuality(this.quality, D.assistant[record.assistant_id]!.quality);
    repeat(this.cost_startup.node, costLayout, view.costs, showCost);

    // Presents: the player watches an advertisement if this box is ticked, and pays coins otherwise.
    this.toggle_closeness_ad.component(Toggle)!.setSilently(view.shown.btn_closeness_ad);
    this.btn_coin.component(Sprite)!.grey = !view.canGive;

    const { goods: goodsid } = view;
    const isForSale = goodsid > 0;
    this.btn_buy.node.active = isForSale;
    if (isForSale) this.btn_buy.setData({ goodsid, btnStr: '解锁助理' });
  }

  /**
   * Shows or hides the panel for sending the assistant out to play, and the panel that shows how she is doing there.
   */
  private drawPanels(record: AssistantData, view: View): void {
    const canSetOut = view.shown.btn_gobattle;
    if (!canSetOut) this.isSettingOut = false;
    this.btn_gobattle.active = canSetOut && !this.isSettingOut;

    // A panel that slides out keeps its content, because the new data don't fit what it shows.
    if (this.isSettingOut) this.panel_setbattle.setData(record);
    this.panel_setbattle.setVisible(this.isSettingOut);

    if (view.isAway) this.panel_battle.setData(record);
    this.panel_battle.setVisible(view.isAway);
  }

  /** Shows or hides nodes, and fills texts and bars. Each entry is named after a field of this window. */
  private applyView({ shown, texts, bars }: View): void {
    for (const [name, on] of Object.entries(shown)) this[name as keyof View['shown']].active = on;
    for (const [name, words] of Object.entries(texts)) this[name as keyof View['texts']].text = words;
    for (const [name, part] of Object.entries(bars)) this[name as keyof View['bars']].progress = part;
  }

  // ---- used by the buttons

  /** Runs one action at a time. Taps meanwhile are ignored. */
  private async runOnce(action: (record: AssistantData) => unknown): Promise<void> {
    const { currentAssistant } = this;
    if (currentAssistant) await this.requests.run(async () => action(currentAssistant));
  }

  setStakePanelOpen(isOpen: boolean): void {
    this.isSettingOut = isOpen;
    this.draw();
  }

  hideAdverts(kind: number): void {
    this.kindsWithoutAdvert.add(kind);
    this.draw();
  }

  /** For a tutorial: shows the assistant with these values instead of the real ones. An empty object ends that. */
  showSample(sampleValues: Partial<AssistantData>, isSettingOut = false): void {
    this.sampleValues = sampleValues;
    this.setStakePanelOpen(isSettingOut);
  }

  // ---- events

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number): void {
    if (id === Hall.assistantChanged.id) void this.loadAssistants();
  }

  /** Fetches the assistants again. A purchase may have unlocked one, and on a new day they accept presents again. */
  @listen_method([EventName.on_sys_show, EventName.on_bought])
  override renew(): void {
    void this.loadAssistants();
  }

  @listen_method(EventName.on_user_change)
  on_user_change({ uid, prop }: UserChange): void {
    if (uid !== globalData.myUid) return;
    // The player's balance limits how many coins an assistant can take along. It also changes when she has just been sent
    // out, so don't redraw before her new state is known: the panel for her stake would show a limit for the coins left.
    if (prop === 'vip_level' || prop === 'gold_bean') void this.loadAssistants();
  }
}
