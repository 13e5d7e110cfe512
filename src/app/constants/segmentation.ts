import * as pictures from './pictures';

/** Name and picture of a value in the segmentation of a point of sale. */
export interface SegmentationEntry {
  label: string;
  picture: string;
}

/** Channels of points of sale, by their codes in the org. */
export const channels: Record<string, SegmentationEntry> = {
  CH1: { label: 'Restaurante Funcional', picture: pictures.m_canal_restaurante },
  CH2: { label: 'Experiencia Gastronómica', picture: pictures.m_canal_experiencia },
  CH3: { label: 'Camaleón', picture: pictures.m_canal_camaleon },
  CH4: { label: 'Cafetería', picture: pictures.m_canal_cafeteria },
  CH5: { label: 'Bar', picture: pictures.m_canal_bar },
  CH6: { label: 'La Buena Caña', picture: pictures.m_canal_caña },
  CH7: { label: 'Santuario cervecero', picture: pictures.m_canal_santuario },
  CH8: { label: 'Al Caer el Sol / Noche', picture: pictures.m_canal_noche },
};

/**
 * Profiles of bar owners, by their values in the org. A value has two first names, such as "Alba / Bruno",
 * but users see only one of them.
 */
export const profiles: Record<string, SegmentationEntry> = {
  'Alba / Bruno': { label: 'Alba', picture: pictures.m_perfil_ambicion },
  'Carla / Diego': { label: 'Carla', picture: pictures.m_perfil_vida },
  'Elena / Fabio': { label: 'Fabio', picture: pictures.m_perfil_constancia },
  'Gema / Hugo': { label: 'Hugo', picture: pictures.m_perfil_tradicional },
  MIXTO: { label: 'MIXTO', picture: pictures.m_perfil_tradicional },
};

/** Medals of points of sale, by their codes in the org. */
export const medals: Record<string, { picture: string; name: string } | undefined> = {
  O: { picture: pictures.medalGoldLogo, name: 'Oro' },
  P: { picture: pictures.medalSilverLogo, name: 'Plata' },
  B: { picture: pictures.medalBronzeLogo, name: 'Bronce' },
};
