import { NetHelper } from './connection/NetHelper.ts';
import { HttpHelper } from './http/HttpHelper.ts';
import { LoginService } from './login/LoginService.ts';
import { MessageHelper } from './messages/MessageHelper.ts';
import { request } from './request.ts';
import { ScenceManager } from './scenes/ScenceManager.ts';

/** The single instances of the network, in the order in which those that listen are to be woken. */
export const createNetwork = () => ({
  httpHelper: new HttpHelper(),
  netHelper: new NetHelper(),
  msgHelper: new MessageHelper(),
  request,
  loginService: new LoginService(),
  scenceManager: new ScenceManager(),
});
