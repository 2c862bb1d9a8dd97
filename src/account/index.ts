import { LoginPage } from './LoginPage';

export const accountPackage = {
  pages: { LoginPage },
  reducers: {},
};
