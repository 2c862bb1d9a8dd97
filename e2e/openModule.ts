import type { Phone } from './phone';
import { signIn } from './signIn';

/** Signs in on a phone that nobody uses. */
export const startAnew = async (phone: Phone, username: string): Promise<void> => {
  // From a page without the app, which could write its state down once more.
  await phone.page.goto(`${phone.address}/app-files.json`);
  await phone.page.evaluate(() => {
    localStorage.clear();
    sessionStorage.clear();
  });
  await phone.page.goto(phone.address);
  await signIn(phone, username);
};

/** Opens a module of 滨江一期 on such a phone. */
export const openModule = async (phone: Phone, username: string, module: string): Promise<void> => {
  await startAnew(phone, username);
  const project = phone.text('滨江一期');
  await phone.text('测试地产').or(project).last().waitFor();
  if (!(await project.isVisible())) await phone.tap('测试地产');
  await phone.tap('滨江一期');
  await phone.tap(module);
};
