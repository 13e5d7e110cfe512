import { inject, Injectable } from '@angular/core';
import type { Documentos } from '../../models/document';
import { ApexService } from '../apex.service';
import { LoadingService } from '../loading.service';
import { Stores } from './stores';

interface CataloguePage {
  response: { continueResponse: boolean; lastRecordId: string };
  infoImage?: Documentos[] | null;
}

/** The documents catalogue. A folder is downloaded when a screen asks for it. */
@Injectable({ providedIn: 'root' })
export class DocumentosDataService {
  private readonly apex = inject(ApexService);
  private readonly loading = inject(LoadingService);
  private documentos: Documentos[] = [];

  constructor() {
    inject(Stores).register(this);
  }

  clear(): void {
    this.documentos = [];
  }

  /** Downloads a folder, and gives the whole catalogue. What came before a failure is kept. */
  getImagenes(level: number, parent: string): Promise<Documentos[]> {
    return this.loading.during('Descargando documentación...', async () => {
      const nodes = await this.dameMasImagenes(level, parent);
      if (!nodes) return [];
      const others = this.documentos.filter((doc) => doc.level !== level || doc.parent !== parent);
      return (this.documentos = [...others, ...nodes]);
    });
  }

  getDocumentos(): Documentos[] {
    return this.documentos;
  }

  addDocumento(doc: Documentos): void {
    this.documentos.push(doc);
  }

  getDocumentosPorNivelPadre(nivel: number, padre: string): Documentos[] {
    return this.documentos.filter((doc) => doc.level === nivel && doc.parent === padre);
  }

  /** Of the cooling systems, only the folders and the commercial orders are shown. */
  getDocumentosPorPadre({ name }: Documentos): Documentos[] {
    return this.documentos.filter(
      (doc) =>
        doc.parent === name &&
        (name !== 'Sistemas de frio' || !doc.isLeaf || doc.name === 'Ordenes Comerciales'),
    );
  }

  getDocumentoPorNombreYNivel(nombre: string, level: number): Documentos | undefined {
    return this.documentos.find((doc) => doc.name === nombre && doc.level === level);
  }

  getDocumentoPorNombreYPadre(nombre: string, padre: string): Documentos | undefined {
    return this.documentos.find((doc) => doc.name === nombre && doc.parent === padre);
  }

  /** The page behind that record, or the first one, with all that follow; nothing when it fails. */
  private async dameMasImagenes(
    level: number,
    parent: string,
    lastRecordId?: string,
  ): Promise<Documentos[] | undefined> {
    const last = lastRecordId ? `&lastId=${encodeURIComponent(lastRecordId)}` : '';
    const page = await this.apex.get<CataloguePage>(
      `getImagenesAppTessaro?parent=${encodeURIComponent(parent)}&level=${level}${last}`,
      { task: 'obtener las imagenes de documentación' },
    );
    if (!page?.infoImage) return page && [];
    // The org may write a level as a text.
    const nodes = page.infoImage.map((node) => ({ ...node, level: Number(node.level) }));
    const { response } = page;
    const further =
      response.continueResponse &&
      (await this.dameMasImagenes(level, parent, response.lastRecordId));
    return [...nodes, ...(further || [])];
  }
}
