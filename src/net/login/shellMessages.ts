import { AppConfig } from '../../core/config/AppConfig.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { app } from '../../engine/app.ts';
import { hub } from '../../hub.ts';
import { showQuestion } from '../questions.ts';
import { SUCCESS } from '../shell/ShellCalls.ts';
import { ChannelType, LoginMethod } from './channels.ts';
import { removeLoginRecord } from './loginRecord.ts';

interface ShellMessage {
  type: string;
  code: string;
  data?: Record<string, any>;
}

const UNDER_AGE = '根据国家法规，您尚未满18周岁无法进行游戏，游戏将在点击“确定”后关闭';
/** Channels whose native apps don't support the command to quit. */
const NO_QUIT_COMMAND: string[] = [ChannelType.VARNOK, ChannelType.HUAWEI, ChannelType.YYB, '1'];

/** Types of the native shell's messages about the network and the login. */
const MessageType = { NETWORK_CHANGED: 1005, SIGNED_OUT: 2009, SIGN_IN_REQUESTED: 2010, UNDER_AGE: 2011 } as const;

const HANDLERS: Record<string, ((message: ShellMessage) => void) | undefined> = {
  [MessageType.NETWORK_CHANGED]: ({ code, data }) => {
    const type = Number.parseInt(data?.networktype, 10);
    if (code === SUCCESS && !Number.isNaN(type)) globalData.store({ netType: type });
  },
  [MessageType.SIGNED_OUT]: ({ code }) => {
    if (code === SUCCESS && AppConfig.channelName === ChannelType.DOUYU) hub.scenceManager._enter_loginMain(false);
  },
  [MessageType.SIGN_IN_REQUESTED]: () =>
    hub.loginService.call_login({ qdname: AppConfig.channelName, loginMethod: LoginMethod.CHANNEL }),
  [MessageType.UNDER_AGE]: quitUnderAge,
};

/** Handles a message of the native app about the network or the login. Other messages are ignored. */
export function dealShellMessage(message: ShellMessage): void {
  HANDLERS[message.type]?.(message);
}

/** Tells a player who is too young that they can't play now, and closes the game. */
function quitUnderAge({ code, data }: ShellMessage): void {
  const hasOwnText = code === SUCCESS && AppConfig.channelName === ChannelType.YYB;
  const message = (hasOwnText && data?.content) || UNDER_AGE;

  showQuestion({ message, title: '防沉迷提示', ok: '确定', covered: true }, () => {
    removeLoginRecord();
    if (NO_QUIT_COMMAND.includes(AppConfig.channelName)) app.end();
    else hub.GSdkHelper.quitGame();
  });
}
