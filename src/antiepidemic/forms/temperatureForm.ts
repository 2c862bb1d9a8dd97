/*
 * Holds what is typed into a temperature check and finds the first thing that is wrong with it. A
 * check starts blank, gets its person from the roster, and is tested before it is sent.
 */
import type { LaborStaff } from '@/api/antiepidemic';
import type { DictItem } from '@/core/types';
import { findFault, ID_CARD, TEMPERATURE } from './registrations';

export interface TemperatureForm {
  userName: string;
  idCardNum: string;
  /** Of the labour roster. */
  person?: LaborStaff;
  place?: DictItem;
  temperature: string;
  symptom: boolean;
  symptomDescription: string;
}

export const startCheck = (): TemperatureForm => ({
  userName: '',
  idCardNum: '',
  temperature: '',
  symptom: false,
  symptomDescription: '',
});

/**
 * The name and number are copied into the form's own fields, overwriting what was typed there.
 */
export const takePerson = (form: TemperatureForm, person: LaborStaff): TemperatureForm => ({
  ...form,
  person,
  userName: person.userName,
  idCardNum: person.idCardNum,
});

/**
 * Only the first fault is told, in this order: person, ID card, place, temperature.
 */
export const findTemperatureFault = (form: TemperatureForm): string | undefined => {
  const { person, place, idCardNum, temperature } = form;
  if (!person) return '不存在此人';
  return (
    findFault([ID_CARD], { idCardNum }) ?? (place ? findFault([TEMPERATURE], { temperature }) : '请选择地点')
  );
};
