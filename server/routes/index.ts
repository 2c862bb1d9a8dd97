import type { Router } from '../routing';
import { accountRoutes } from './account';

export const routes: ((router: Router) => void)[] = [accountRoutes];
