import { NetHelper } from './connection/NetHelper.ts';
import { HttpHelper } from './http/HttpHelper.ts';
import { LoginService } from './login/LoginService.ts';
import { MessageHelper } from './messages/MessageHelper.ts';
import { request } from './request.ts';
import { ScenceManager } from './scenes/ScenceManager.ts';

/** Creates the services of the network layer, in the order in which their event listeners have to start. */
export const createNetwork = () => ({
  httpHelper: new HttpHelper(),
  netHelper: new NetHelper(),
  msgHelper: new MessageHelper(),
  request,
  loginService: new LoginService(),
  scenceManager: new ScenceManager(),
});
