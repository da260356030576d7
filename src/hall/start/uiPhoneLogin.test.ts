/*
 * Runs the phone login form with the real UI services but a mocked login service, so the request
 * it would send can be compared directly.
 */
import { expect, test, vi } from 'vitest';
import { app } from '../../engine/app.ts';
import { EditBox } from '../../engine/widgets/EditBox.ts';
import { hub } from '../../hub.ts';
import { LoginMethod } from '../../net/login/channels.ts';
import '../../ui/common/forms.ts';
import { createUiServices } from '../../ui/uiServices.ts';
import './forms.ts';

test('Enter in the field for the code signs the player in', async () => {
  const call_login = vi.fn();
  Object.assign(hub, createUiServices(), { loginService: { call_login } });

  const form = (await hub.uiManager.getUiFrmPromise('uiPhoneLogin'))!;
  form.show();
  // The fields are matched by position, so the form must keep the phone number before the code.
  const [phone, code] = form.phone.node.componentsBelow(EditBox);
  phone!.text = '13812345678';
  code!.text = '123456';
  code!.entered.emit();

  expect(call_login).toHaveBeenCalledWith({ tel: '13812345678', telCode: '123456', loginMethod: LoginMethod.PHONE });
  app.scene.canvas.removeChildren();
});
