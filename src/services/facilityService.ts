import * as facility from '@/api/facility';
import { nothingOffline } from './onlineOnly';

/** Only the server can search. */
export const searchFacilityData = nothingOffline(facility.searchFacilityData);
