import { accountPackage } from '@/account';
import { homePackage } from '@/home';
import { uiPackage } from '@/ui';
import type { FeaturePackage } from './FeaturePackage';
import { galleryPackage } from './gallery';

/** The features with the first screens. All others belong into the later packages, or the start gets slower. */
export const firstPackages: FeaturePackage[] = [uiPackage, accountPackage, homePackage, galleryPackage];
