/*
 * Searches facilities on the server, with nothingOffline deciding for offline mode.
 */
import * as api from '@/api/facility';
import { nothingOffline } from './onlineOnly';

export const searchFacilityData = nothingOffline(api.searchFacilityData);
