#pragma once

namespace Project {

// Vectors, matrices and three-dimensional arrays with index ranges chosen by the caller, such as 1 to n. Each
// allocating function has a counterpart that frees the memory, given the same ranges. Errors throw a
// TNumericalException.

float* vector(long low, long high);
int* ivector(long low, long high);
unsigned char* cvector(long low, long high);
unsigned long* lvector(long low, long high);
double* dvector(long low, long high);

void free_vector(float*, long low, long high);
void free_ivector(int*, long low, long high);
void free_cvector(unsigned char*, long low, long high);
void free_lvector(unsigned long*, long low, long high);
void free_dvector(double*, long low, long high);

float** matrix(long rowLow, long rowHigh, long columnLow, long columnHigh);
int** imatrix(long rowLow, long rowHigh, long columnLow, long columnHigh);
double** dmatrix(long rowLow, long rowHigh, long columnLow, long columnHigh);

void free_matrix(float**, long rowLow, long rowHigh, long columnLow, long columnHigh);
void free_imatrix(int**, long rowLow, long rowHigh, long columnLow, long columnHigh);
void free_dmatrix(double**, long rowLow, long rowHigh, long columnLow, long columnHigh);

/// A part of a matrix with its own index ranges; the values aren't copied.
float** submatrix(float** matrix, long oldRowLow, long oldRowHigh, long oldColumnLow, long oldColumnHigh,
    long newRowLow, long newColumnLow);
/// A matrix that refers to values stored row by row.
float** convert_matrix(float* values, long rowLow, long rowHigh, long columnLow, long columnHigh);
double** dconvert_matrix(double* values, long rowLow, long rowHigh, long columnLow, long columnHigh);

void free_submatrix(float**, long rowLow, long rowHigh, long columnLow, long columnHigh);
void free_convert_matrix(float**, long rowLow, long rowHigh, long columnLow, long columnHigh);
void free_dconvert_matrix(double**, long rowLow, long rowHigh, long columnLow, long columnHigh);

float*** f3tensor(long rowLow, long rowHigh, long columnLow, long columnHigh, long depthLow, long depthHigh);
void free_f3tensor(
    float***, long rowLow, long rowHigh, long columnLow, long columnHigh, long depthLow, long depthHigh);

/// Throws a TNumericalException.
[[noreturn]] void nrerror(const char* text);

/// The length of the hypotenuse, without intermediate overflow.
double dpythag(double a, double b);

/// Decomposes a matrix of m rows and n columns, with indexes starting at 1, into U * diag(w) * transposed V.
/// U replaces the matrix; the singular values in `w` are never negative.
void dsvdcmp(double** a, int m, int n, double* w, double** v);

/// Solves U * diag(w) * transposed V * x = b, by least squares if there is no exact solution.
void dsvbksb(double** u, const double* w, double** v, int m, int n, const double* b, double* x);

} // namespace Project
